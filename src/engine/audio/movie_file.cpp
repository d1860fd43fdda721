/*
 * Reads a movie with FFmpeg and gives out the picture that is due at a time, and the sound up to a
 * little after it. ReadTo drives it all: Step takes packets from the file, turns sound into
 * samples at once and puts picture packets into a queue. Unpack decodes that queue, one picture at
 * a time, into `next`, which changes places with `due` when its time has come. Times are seconds
 * from the movie's beginning, and Seek empties what was read ahead.
 */
#include "engine/audio/movie_file.hpp"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <deque>

#include "engine/log.hpp"

namespace engine {

namespace {
constexpr double Ahead = 0.25;   // seconds of sound that are read before they are heard
constexpr double MostAhead = 1;  // of pictures, where the sound track has a hole
constexpr int MaxSide = 4096;

struct Track {
  AVCodecContext* codec = nullptr;
  int index = -1;
  double unit = 0;   // seconds of one tick
  double at = -1e9;  // the end of what was read

  bool Open(AVFormatContext* file, AVMediaType type) {
    const AVCodec* decoder = nullptr;
    // Negative when the file has no such stream or no decoder for it. The codec stays null then,
    // and Step and ReadTo pass over a sound track without one.
    index = av_find_best_stream(file, type, -1, -1, &decoder, 0);
    if (index < 0) return false;
    auto* stream = file->streams[index];
    codec = avcodec_alloc_context3(decoder);
    unit = av_q2d(stream->time_base);
    return avcodec_parameters_to_context(codec, stream->codecpar) >= 0 && avcodec_open2(codec, decoder, nullptr) >= 0;
  }
  ~Track() { avcodec_free_context(&codec); }
};
}  // namespace

struct MovieFile::Reader {
  AVFormatContext* file = nullptr;
  Track pictures, sound;
  AVPacket* packet = av_packet_alloc();
  AVFrame* frame = av_frame_alloc();
  std::deque<AVPacket*> packed;  // pictures: they take little room until their time comes
  AVFrame *next = av_frame_alloc(), *due = av_frame_alloc();
  bool hasNext = false;          // it waits for its time
  SwsContext* scaler = nullptr;
  SwrContext* resampler = nullptr;
  std::array<int, 3> heard{};                       // the form of the sound that it was made for
  bool over = false, allSent = false;  // nothing more comes from the file; nor to the pictures' decoder
  double begins = 0, soundFrom = 0;

  ~Reader() {
    // The queued packets are owned by plain pointers and have to be freed by hand. The decoders go
    // later, with the tracks, which are destroyed after this body.
    Forget();
    for (auto* one : {&frame, &next, &due}) av_frame_free(one);
    av_packet_free(&packet);
    sws_freeContext(scaler);
    swr_free(&resampler);
    avformat_close_input(&file);
  }

  void Forget() {
    for (auto* one : std::exchange(packed, {})) av_packet_free(&one);
    hasNext = allSent = false;
  }

  double TimeOf(const Track& track, std::int64_t stamp) const {
    // With ticks of 1/90000 s and a beginning at 0.5, stamp 180000 is 1.5 s. A frame without a
    // stamp is taken to start where its track was read to.
    return stamp == AV_NOPTS_VALUE ? std::max(track.at, 0.0) : double(stamp) * track.unit - begins;
  }

  // Reads the next packet of either track.
  void Step(std::vector<std::int16_t>& samples) {
    // Negative at the end of the file and on a read error alike; both count as the end.
    over = av_read_frame(file, packet) < 0;
    if (!over && packet->stream_index == pictures.index) {
      auto rate = av_q2d(file->streams[pictures.index]->avg_frame_rate);
      // Packets come in decoding order, so their times may step back, and the maximum keeps the
      // end from doing so. At 25 pictures a second 0.04 s is added; an unknown rate counts as 1.
      pictures.at = std::max(pictures.at, TimeOf(pictures, packet->pts) + 1 / std::max(1.0, rate));
      packed.push_back(av_packet_clone(packet));
    } else if (sound.codec && (over || packet->stream_index == sound.index)) {
      // At the end a null packet makes the decoder give out the frames it still holds.
      avcodec_send_packet(sound.codec, over ? nullptr : packet);
      while (avcodec_receive_frame(sound.codec, frame) >= 0) {
        double time = TimeOf(sound, frame->best_effort_timestamp);
        // A seek lands at or before the wanted time, so earlier sound is decoded but not kept. The
        // track's end moves on all the same.
        if (time >= soundFrom) Resample(samples);
        sound.at = time + double(frame->nb_samples) / frame->sample_rate;
      }
    }
    av_packet_unref(packet);
    double stated = double(file->duration) / AV_TIME_BASE, read = std::max(pictures.at, sound.at);
    // Half a second may be missing without a warning. An unknown duration is a huge negative
    // number here and gives none either.
    if (over && read < stated - 0.5) LogWarning("the movie {} breaks off after {:.1f} s", file->url, read);
  }

  // Unpacks the next picture; false after the last one.
  bool Unpack(std::vector<std::int16_t>& samples) {
    // A decoder may want several packets before its first picture, so it is fed until one comes
    // out. After the null packet it still gives out what it held back; the next failure then means
    // the end.
    while (avcodec_receive_frame(pictures.codec, next) < 0) {
      if (allSent) return false;
      while (packed.empty() && !over) Step(samples);
      // The loop above leaves the queue empty only when the file is over.
      allSent = packed.empty();
      auto* one = allSent ? nullptr : packed.front();
      avcodec_send_packet(pictures.codec, one);
      if (one) packed.pop_front(), av_packet_free(&one);
    }
    return true;
  }

  void Resample(std::vector<std::int16_t>& samples) {
    std::array form{frame->format, frame->sample_rate, frame->ch_layout.nb_channels};
    // The first frame gets here too, as no real form equals the zeros in `heard`.
    if (std::exchange(heard, form) != form) swr_free(&resampler);  // it may change on the way
    if (!resampler) {
      AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
      if (swr_alloc_set_opts2(&resampler, &stereo, AV_SAMPLE_FMT_S16, SoundRate, &frame->ch_layout,
                              AVSampleFormat(frame->format), frame->sample_rate, 0, nullptr) < 0 ||
          swr_init(resampler) < 0)
        return swr_free(&resampler);
    }
    auto before = samples.size();
    // Makes room for the most that may come, two values a frame for stereo; the last line cuts it
    // to what came, or to nothing on an error.
    samples.resize(before + std::size_t(swr_get_out_samples(resampler, frame->nb_samples)) * 2);
    auto* to = reinterpret_cast<std::uint8_t*>(samples.data() + before);
    int got = swr_convert(resampler, &to, int((samples.size() - before) / 2),
                          const_cast<const std::uint8_t**>(frame->extended_data), frame->nb_samples);
    samples.resize(before + std::size_t(std::max(got, 0)) * 2);
  }

  void PaintOn(Picture& picture, const AVFrame& source) {
    // Gives back the same scaler while sizes and format stay, and makes a new one when they
    // change.
    scaler = sws_getCachedContext(scaler, source.width, source.height, AVPixelFormat(source.format), picture.width,
                                  picture.height, AV_PIX_FMT_RGBA, SWS_FAST_BILINEAR, nullptr, nullptr, nullptr);
    if (!scaler) return;
    std::uint8_t* to[] = {picture.Pixels().data()};
    int pitch[] = {picture.width * 4};
    sws_scale(scaler, source.data, source.linesize, 0, source.height, to, pitch);
    ++picture.version;
  }
};

MovieFile::MovieFile(std::unique_ptr<Reader> reader) : reader_(std::move(reader)) {}
MovieFile::~MovieFile() = default;

std::unique_ptr<MovieFile> MovieFile::Open(const fs::path& file) {
  av_log_set_level(AV_LOG_QUIET);
  auto reader = std::make_unique<Reader>();
  const char* wrong = nullptr;
  if (!fs::is_regular_file(file)) wrong = "is missing";
  else if (avformat_open_input(&reader->file, file.c_str(), nullptr, nullptr) < 0 ||
           avformat_find_stream_info(reader->file, nullptr) < 0)
    wrong = "is no movie";
  else if (!reader->pictures.Open(reader->file, AVMEDIA_TYPE_VIDEO)) wrong = "has no pictures that can be shown";
  else if (auto* codec = reader->pictures.codec;
           codec->width < 1 || codec->height < 1 || codec->width > MaxSide || codec->height > MaxSide)
    wrong = "has a wrong size";
  if (wrong) {
    LogWarning("the movie {} {}", file.string(), wrong);
    return nullptr;
  }
  // The result is left alone on purpose: a movie without usable sound still plays.
  reader->sound.Open(reader->file, AVMEDIA_TYPE_AUDIO);
  if (reader->file->start_time != AV_NOPTS_VALUE) reader->begins = double(reader->file->start_time) / AV_TIME_BASE;
  return std::unique_ptr<MovieFile>(new MovieFile(std::move(reader)));
}

int MovieFile::Width() const { return reader_->pictures.codec->width; }
int MovieFile::Height() const { return reader_->pictures.codec->height; }
double MovieFile::Length() const {
  auto& r = *reader_;
  // With no stated duration the length is 1e9 s until the end was read. A file that states 60 s
  // and breaks off at 42 has a length of 42 from then on.
  double stated = r.file->duration > 0 ? double(r.file->duration) / AV_TIME_BASE : 1e9;
  return r.over ? std::min(stated, std::max({r.pictures.at, r.sound.at, 0.0})) : stated;
}

// At time 10, packets are read until the sound reaches 10.25, or the pictures reach 11 where the
// sound has a gap.
bool MovieFile::ReadTo(double time, Picture& picture, std::vector<std::int16_t>& sound) {
  auto& r = *reader_;
  while (!r.over && r.sound.codec && r.sound.at < time + Ahead && r.pictures.at < time + MostAhead) r.Step(sound);
  bool isNew = false;
  // Passes all pictures that are due and paints the last. At 25 a second, going from 0 to 0.1
  // decodes those at 0.04 and 0.08, paints the second, and keeps that of 0.12 in `next` for a
  // later call.
  for (;; isNew = true) {
    r.hasNext = r.hasNext || r.Unpack(sound);
    if (!r.hasNext || r.TimeOf(r.pictures, r.next->best_effort_timestamp) > time) break;
    std::swap(r.due, r.next);
    r.hasNext = false;
  }
  if (isNew) r.PaintOn(picture, *r.due);
  return isNew;
}

void MovieFile::Seek(double time) {
  auto& r = *reader_;
  // Goes back to a place where decoding can begin, at or before the time. The file's own times
  // don't start at 0, so `begins` is added again.
  av_seek_frame(r.file, -1, std::int64_t((time + r.begins) * AV_TIME_BASE), AVSEEK_FLAG_BACKWARD);
  // Flushing drops frames of the old place and lets a decoder that was sent its end take packets
  // again. The end of -1e9 makes ReadTo read anew.
  for (auto* track : {&r.pictures, &r.sound})
    if (track->codec) avcodec_flush_buffers(track->codec), track->at = -1e9;
  r.Forget();
  r.soundFrom = time;
  r.over = false;
}

}  // namespace engine
