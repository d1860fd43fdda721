// Movies: a drawn picture with a light passing over it and sparks rising, and a tune; "shine" adds rays of a colour.
//
//   {"event/summer.mp4": {"seconds": 3, "picture": {"landscape": "shore", "people": "Sol", "title": "Summer"},
//   "sound": {"tune": "C5 E5 G5"}}}
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}
#include <unistd.h>

#include <nlohmann/json.hpp>

#include "world.hpp"

namespace {

// Turns the recipes of movies.json into short films with MPEG-4 pictures and AAC sound. MakeMovies
// checks a recipe and hands Cached a key and a function; through it Make draws the still picture
// once and lights up a fresh copy for each frame. MovieWriter holds the FFmpeg state and needs its
// calls in order: the constructor writes the header, then come sound and pictures, then Finish.
// The effects keep no state and depend only on the share of the running time that has passed.
constexpr int MovieVersion = 5, Width = 960, Height = 540, PerSecond = 15;

void Check(int result, const char* what) {
  if (result < 0) throw std::runtime_error(std::string("a movie cannot be made: ") + what);
}

// Stream 0 is the pictures and stream 1 the sound, because the constructor adds them in this
// order; Send is given these numbers.
class MovieWriter {
 public:
  explicit MovieWriter(const fs::path& path) {
    av_log_set_level(AV_LOG_ERROR);
    Check(avformat_alloc_output_context2(&file_, nullptr, nullptr, path.c_str()), "its kind is unknown");
    // With a time base of 1/15 second a frame's time is simply its number: frame 30 is shown at 2
    // seconds.
    pictures_ = Add(AV_CODEC_ID_MPEG4, [](AVCodecContext& c) {
      c.width = Width, c.height = Height, c.pix_fmt = AV_PIX_FMT_YUV420P, c.time_base = {1, PerSecond},
      c.framerate = {PerSecond, 1}, c.bit_rate = 800'000;
    });
    sound_ = Add(AV_CODEC_ID_AAC, [](AVCodecContext& c) {
      c.sample_rate = 22050, c.sample_fmt = AV_SAMPLE_FMT_FLTP, c.ch_layout = AV_CHANNEL_LAYOUT_MONO,
      c.time_base = {1, 22050}, c.bit_rate = 48'000;
    });
    Check(avio_open(&file_->pb, path.c_str(), AVIO_FLAG_WRITE), "no place to write to");
    file_->flags |= AVFMT_FLAG_BITEXACT;  // the same recipe gives the same file
    Check(avformat_write_header(file_, nullptr), "no header");
  }
  ~MovieWriter() {
    avcodec_free_context(&pictures_);
    avcodec_free_context(&sound_);
    sws_freeContext(scaler_);
    avio_closep(&file_->pb);
    avformat_free_context(file_);
  }

  void Put(const Picture& picture, int number) {
    auto* frame = av_frame_alloc();
    frame->format = AV_PIX_FMT_YUV420P, frame->width = Width, frame->height = Height, frame->pts = number;
    Check(av_frame_get_buffer(frame, 0), "no memory");
    scaler_ = sws_getCachedContext(scaler_, Width, Height, AV_PIX_FMT_RGBA, Width, Height, AV_PIX_FMT_YUV420P,
                                   SWS_BILINEAR, nullptr, nullptr, nullptr);
    const std::uint8_t* from[] = {picture.Pixels().data()};
    int pitch[] = {Width * 4};
    sws_scale(scaler_, from, pitch, 0, Height, frame->data, frame->linesize);
    Send(pictures_, 0, frame);
  }
  // Cuts the sound into pieces of the size that the encoder set when it was opened; only the last
  // may be shorter. With 1024 samples a piece, 66150 samples make 64 full pieces and one of 614.
  void Put(std::span<const std::int16_t> samples) {
    for (std::size_t at = 0; at < samples.size(); at += std::size_t(sound_->frame_size)) {
      auto* frame = av_frame_alloc();
      frame->format = AV_SAMPLE_FMT_FLTP, frame->ch_layout = AV_CHANNEL_LAYOUT_MONO, frame->sample_rate = 22050;
      frame->nb_samples = std::min(sound_->frame_size, int(samples.size() - at));
      frame->pts = std::int64_t(at);
      Check(av_frame_get_buffer(frame, 0), "no memory");
      for (int i = 0; i < frame->nb_samples; ++i)
        reinterpret_cast<float*>(frame->data[0])[i] = float(samples[at + std::size_t(i)]) / 32768;
      Send(sound_, 1, frame);
    }
  }
  // A null frame makes an encoder give out what it still holds, which must be in the file before
  // the trailer. After that it takes no more frames.
  void Finish() {
    Send(pictures_, 0, nullptr);
    Send(sound_, 1, nullptr);
    Check(av_write_trailer(file_), "no end");
  }

 private:
  AVCodecContext* Add(AVCodecID id, void (*set)(AVCodecContext&)) {
    auto* codec = avcodec_find_encoder(id);
    auto* context = avcodec_alloc_context3(codec);
    set(*context);
    if (file_->oformat->flags & AVFMT_GLOBALHEADER) context->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    context->flags |= AV_CODEC_FLAG_BITEXACT;
    context->thread_count = 1;
    Check(avcodec_open2(context, codec, nullptr), "no encoder");
    auto* stream = avformat_new_stream(file_, nullptr);
    stream->time_base = context->time_base;
    Check(avcodec_parameters_from_context(stream->codecpar, context), "no stream");
    return context;
  }
  // Takes over the frame and frees it; null means the end of the stream. One frame may yield no
  // packet or several, hence the loop.
  void Send(AVCodecContext* codec, int stream, AVFrame* frame) {
    Check(avcodec_send_frame(codec, frame), "a frame is refused");
    av_frame_free(&frame);
    for (auto* packet = av_packet_alloc();; av_packet_unref(packet)) {
      if (avcodec_receive_packet(codec, packet) < 0) return av_packet_free(&packet);
      av_packet_rescale_ts(packet, codec->time_base, file_->streams[stream]->time_base);
      packet->stream_index = stream;
      // The whole sound is sent before the first picture; this call sorts the packets of both
      // streams by time.
      Check(av_interleaved_write_frame(file_, packet), "no place left");
    }
  }

  AVFormatContext* file_ = nullptr;
  AVCodecContext *pictures_ = nullptr, *sound_ = nullptr;
  SwsContext* scaler_ = nullptr;
};

// Leaves alpha alone and ignores points outside the picture, so callers needn't clip. Only the
// upper end is clamped, so light must not be negative: 200 with a part of 0.13 becomes 233.
void Brighten(Picture& picture, int x, int y, Vec3 light) {
  if (x < 0 || y < 0 || x >= Width || y >= Height) return;
  auto* pixel = &picture.Pixels()[std::size_t(y * Width + x) * 4];
  for (float part : {light.x, light.y, light.z}) {
    *pixel = std::uint8_t(std::min(255.f, float(*pixel) + part * 255));
    ++pixel;
  }
}

// A soft shaft of light, from beyond the left edge to beyond the right one.
void PassLight(Picture& picture, float share) {
  constexpr float Wide = Width / 5.f;
  // The middle goes from -384 to 1152, and the shaft leans 180 pixels to the right at the top. At
  // share 0 even the top row ends at -12, and at share 1 the bottom row starts at 960, so it is
  // out of sight at both ends.
  float middle = Lerp(-2 * Wide, Width + Wide, share);
  for (int y = 0; y < Height; ++y) {
    float here = middle + float(Height - y) / 3;
    for (int x = std::max(0, int(here - Wide)); x < std::min(Width, int(here + Wide)); ++x) {
      float off = (float(x) - here) / Wide, light = (1 - off * off) * (1 - off * off);
      Brighten(picture, x, y, Vec3{1, 0.93f, 0.8f} * (0.13f * light));
    }
  }
}

// Rays from where somebody will appear, brighter and brighter.
void Shine(Picture& picture, float share, Color tint) {
  Vec2 middle{Width / 2.f, Height * 0.56f};
  for (int y = 0; y < Height; ++y)
    for (int x = 0; x < Width; ++x) {
      Vec2 off = Vec2{float(x), float(y)} - middle;
      float near = 1 - off.Length() / (Height * Lerp(0.6f, 0.95f, share));
      if (near <= 0) continue;
      float turn = std::atan2(off.y, off.x);
      // Lies between 0.4 and 1. The angle is multiplied by whole numbers, so there is no seam
      // where atan2 jumps from Pi to -Pi.
      float ray = 0.7f + 0.3f * std::sin(turn * 9 + share * 3) * std::sin(turn * 4 - share * 2);
      Brighten(picture, x, y, Vec3{tint.r, tint.g, tint.b} * (near * near * ray * Lerp(0.7f, 1.5f, share)));
    }
}

// They end where they began, so that a movie can begin anew without a jump.
void RaiseSparks(Picture& picture, float share) {
  for (int i = 0; i < 46; ++i) {
    // Scattered numbers that are the same in each frame: spark 2 with 61 gives 122 % 97 = 25, so
    // about 0.26.
    auto part = [&](int prime) { return float(i * prime % 97) / 97; };
    // Even sparks rise once and odd ones twice during the movie; whole rounds are what brings them
    // back to their start at share 1.
    float up = std::fmod(part(61) + share * float(1 + i % 2), 1.f), size = Lerp(2.5f, 6, part(29));
    Vec2 at{part(37) * Width + std::sin((up + part(13)) * 2 * Pi) * 18, (1.05f - up * 0.9f) * Height};
    float glow = 0.9f * std::sin(up * Pi);
    for (int y = int(at.y - size); y <= int(at.y + size); ++y)
      for (int x = int(at.x - size); x <= int(at.x + size); ++x) {
        float near = 1 - (Vec2{float(x), float(y)} - at).Length() / size;
        if (near > 0) Brighten(picture, x, y, Vec3{1, 0.78f, 0.42f} * (glow * near * near));
      }
  }
}

void Make(const World& world, const fs::path& path, int frames, SpriteRecipe recipe, const Json& sound,
          const std::string& shine) {
  recipe.shape = "box";
  Picture still(Width, Height), shown(Width, Height);
  DrawOn(world, still, recipe);
  MovieWriter movie(path);
  // Drops the first 44 bytes and takes the rest as 16-bit samples, one channel, 22050 a second.
  // Nothing is converted, so MakeSound must deliver this.
  std::string wave = MakeSound(sound).substr(44);
  // As long as the pictures: 45 frames give 66150 samples. A shorter tune is followed by silence,
  // a longer one is cut.
  std::vector<std::int16_t> samples(std::size_t(frames) * 22050 / PerSecond);
  std::copy_n(wave.data(), std::min(wave.size(), samples.size() * 2), reinterpret_cast<char*>(samples.data()));
  movie.Put(samples);
  for (int i = 0; i < frames; ++i) {
    shown.Pixels() = still.Pixels();
    float share = float(i) / float(frames);
    PassLight(shown, share);
    RaiseSparks(shown, share);
    if (!shine.empty()) Shine(shown, share, ReadColor(shine));
    movie.Put(shown, i);
  }
  movie.Finish();
}

}  // namespace

void MakeMovies(World& world) {
  auto source = world.source / "movies.json";
  auto list = ReadSource(world, source);
  std::set<fs::path> wanted;
  for (auto& [names, recipes] : list.items())
    for (auto& [name, recipe] : Alternatives(names, recipes)) {
      auto path = SafeJoin(world.output / "movies", name);
      SpriteRecipe picture;
      bool read = path && ReadValue(recipe.value("picture", Json::object()), picture);
      if (auto mistake = read ? MistakeIn(world, picture) : "has a wrong value"; !mistake.empty()) {
        world.Mistake(source, name + ": " + mistake);
        continue;
      }
      // A recipe with a mistake doesn't get here, so the loop at the end removes the movie that it
      // made earlier.
      wanted.insert(*path);
      // Changes to the drawing or encoding code don't show in the rest of the key, so raise
      // MovieVersion with them, or the cache may answer with old bytes.
      auto file = Cached(
          world, fmt::format("movie {} {} {} {}", MovieVersion, name, recipe.dump(), RecipeText(world, picture)), [&] {
            // The process number keeps two runs apart. The extension has to stay, because FFmpeg
            // picks the container by it.
            auto beside = world.output / fmt::format("cache/movie{}", getpid());
            beside += path->extension();
            fs::create_directories(beside.parent_path());
            Make(world, beside, int(recipe.value("seconds", 3.f) * PerSecond), picture,
                 recipe.value("sound", Json{{"tune", "-"}}), recipe.value("shine", ""));
            auto made = ReadFile(beside).value_or("");
            fs::remove(beside);
            return made;
          });
      if (!file.empty()) Renew(*path, file);
    }
  for (auto& old : FilesIn(world.output / "movies"))
    if (!wanted.count(old)) fs::remove(old);
}
