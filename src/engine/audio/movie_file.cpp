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
  double at = -1e9;  // the end of what was decoded

  bool Open(AVFormatContext* file, AVMediaType type) {
    const AVCodec* decoder = nullptr;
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
  std::deque<std::pair<double, AVFrame*>> waiting;  // decoded pictures that are not due yet
  SwsContext* scaler = nullptr;
  SwrContext* resampler = nullptr;
  std::array<int, 3> heard{};                       // the form of the sound that it was made for
  bool over = false;  // nothing more comes
  double begins = 0, soundFrom = 0;

  ~Reader() {
    Forget();
    av_frame_free(&frame);
    av_packet_free(&packet);
    sws_freeContext(scaler);
    swr_free(&resampler);
    avformat_close_input(&file);
  }

  void Forget() {
    for (auto& [time, picture] : std::exchange(waiting, {})) av_frame_free(&picture);
  }

  double TimeOf(const Track& track) const {
    auto stamp = frame->best_effort_timestamp;
    return stamp == AV_NOPTS_VALUE ? std::max(track.at, 0.0) : double(stamp) * track.unit - begins;
  }

  // Decodes the next packet of either track.
  void Step(std::vector<std::int16_t>& samples) {
    bool more = av_read_frame(file, packet) >= 0;
    for (auto* track : {&pictures, &sound}) {
      if (!track->codec || (more && packet->stream_index != track->index)) continue;
      avcodec_send_packet(track->codec, more ? packet : nullptr);
      while (avcodec_receive_frame(track->codec, frame) >= 0) {
        double time = TimeOf(*track);
        if (track == &pictures) waiting.emplace_back(time, av_frame_clone(frame));
        else if (time >= soundFrom) Resample(samples);
        double length = track == &sound ? double(frame->nb_samples) / frame->sample_rate
                                        : 1 / std::max(1.0, av_q2d(file->streams[track->index]->avg_frame_rate));
        track->at = time + length;
      }
    }
    av_packet_unref(packet);
    over = !more;
    double stated = double(file->duration) / AV_TIME_BASE, read = std::max(pictures.at, sound.at);
    if (over && read < stated - 0.5) LogWarning("the movie {} breaks off after {:.1f} s", file->url, read);
  }

  void Resample(std::vector<std::int16_t>& samples) {
    std::array form{frame->format, frame->sample_rate, frame->ch_layout.nb_channels};
    if (std::exchange(heard, form) != form) swr_free(&resampler);  // it may change on the way
    if (!resampler) {
      AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
      if (swr_alloc_set_opts2(&resampler, &stereo, AV_SAMPLE_FMT_S16, SoundRate, &frame->ch_layout,
                              AVSampleFormat(frame->format), frame->sample_rate, 0, nullptr) < 0 ||
          swr_init(resampler) < 0)
        return swr_free(&resampler);
    }
    auto before = samples.size();
    samples.resize(before + std::size_t(swr_get_out_samples(resampler, frame->nb_samples)) * 2);
    auto* to = reinterpret_cast<std::uint8_t*>(samples.data() + before);
    int got = swr_convert(resampler, &to, int((samples.size() - before) / 2),
                          const_cast<const std::uint8_t**>(frame->extended_data), frame->nb_samples);
    samples.resize(before + std::size_t(std::max(got, 0)) * 2);
  }

  void PaintOn(Picture& picture, const AVFrame& source) {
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
  reader->sound.Open(reader->file, AVMEDIA_TYPE_AUDIO);
  if (reader->file->start_time != AV_NOPTS_VALUE) reader->begins = double(reader->file->start_time) / AV_TIME_BASE;
  return std::unique_ptr<MovieFile>(new MovieFile(std::move(reader)));
}

int MovieFile::Width() const { return reader_->pictures.codec->width; }
int MovieFile::Height() const { return reader_->pictures.codec->height; }
double MovieFile::Length() const {
  auto& r = *reader_;
  double stated = r.file->duration > 0 ? double(r.file->duration) / AV_TIME_BASE : 1e9;
  return r.over ? std::min(stated, std::max({r.pictures.at, r.sound.at, 0.0})) : stated;
}

bool MovieFile::ReadTo(double time, Picture& picture, std::vector<std::int16_t>& sound) {
  auto& r = *reader_;
  auto wanted = [&] {
    double read = r.waiting.empty() ? -1 : r.waiting.back().first;
    return read <= time || (r.sound.codec && r.sound.at < time + Ahead && read < time + MostAhead);
  };
  while (!r.over && wanted()) r.Step(sound);
  AVFrame* due = nullptr;
  while (!r.waiting.empty() && r.waiting.front().first <= time) {
    av_frame_free(&due);
    due = r.waiting.front().second;
    r.waiting.pop_front();
  }
  if (!due) return false;
  r.PaintOn(picture, *due);
  av_frame_free(&due);
  return true;
}

void MovieFile::Seek(double time) {
  auto& r = *reader_;
  av_seek_frame(r.file, -1, std::int64_t((time + r.begins) * AV_TIME_BASE), AVSEEK_FLAG_BACKWARD);
  for (auto* track : {&r.pictures, &r.sound})
    if (track->codec) avcodec_flush_buffers(track->codec), track->at = -1e9;
  r.Forget();
  r.soundFrom = time;
  r.over = false;
}

}  // namespace engine
