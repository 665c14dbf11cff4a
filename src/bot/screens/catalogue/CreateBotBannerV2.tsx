/*
 * Shows banners as a horizontal row of slides that snaps to slide edges. The list turns each
 * banner into a slide, and a slide adds a countdown if its banner has an end time. List and slide
 * each derive the slide width from the window with the same formula; if they differed, scrolling
 * would come to rest between two slides. The banners arrive as a prop, so loading and filtering
 * them is up to the caller.
 */
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { getOrderLastingTimeShortVersion } from '@/base/texts/lastingTime';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useMinuteTick } from '@/component/hooks/useMinuteTick';
import { openActivity } from '@/component/link/openActivity';
import { DecorativeImage } from '@/component/picture/DecorativeImage';
import { now } from '@/network/clock/now';
import type { BotBanner } from './botBanners';

/** Left and right page margins together, and the dimensions of the banner pictures. */
const [pageMargins, width, height] = [32, 343, 132];
/**
 * Pixels between two slides. It is both the layout gap and part of the snap interval, so changing
 * it here keeps the two in step.
 */
const gap = 8;

/** Remaining time of an activity. */
const Countdown = ({ endTime }: { endTime: number }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Called only for its effect of rendering again as time passes: `now()` below is read during
  // rendering, so without a new render the text would stay at its first value.
  useMinuteTick();
  const timeLeft = getOrderLastingTimeShortVersion({
    // As for a closed bot, this returns the time between both moments.
    isRunning: false,
    startTime: now(),
    endTime,
    // Omits "Running for" before the duration.
    label: '',
    isRough: true,
  });
  return (
    <View style={style.countdown}>
      <Text style={[style.segment, style.word]}>{st('bot_banner_left')}</Text>
      <Text style={[style.segment, style.time]}>{timeLeft.trim()}</Text>
    </View>
  );
};

/**
 * Optional parts are left out if undefined. The countdown needs `endTime > 0` rather than just
 * `endTime`, as a bare 0 would be rendered as text outside of `Text`, which React Native rejects.
 */
const CreateBotBannerV2Item = ({ banner }: { banner: BotBanner }) => {
  const style = useStyle(styles);
  // The height follows the proportions of the pictures: a window of 375 gives a slide of 343 by
  // 132, one of 411 gives 379 by about 146. It is a minimum, so long or enlarged text can make the
  // slide taller.
  const slideWidth = useWindowDimensions().width - pageMargins;
  const { title, text, note, figure, picture, url, endTime } = banner;
  return (
    <TouchableOpacity
      role={url ? 'link' : 'none'}
      disabled={!url}
      onPress={() => url && openActivity({ url, placement: 'bot_catalogue' })}
      style={[style.slide, { width: slideWidth, minHeight: (slideWidth * height) / width }]}
    >
      {picture !== undefined && (
        <DecorativeImage source={picture} contentFit="cover" style={StyleSheet.absoluteFill} />
      )}
      <View style={style.texts}>
        <Text style={style.title}>{title}</Text>
        {text !== undefined && <Text style={style.text}>{text}</Text>}
      </View>
      <View style={style.footer}>
        {figure !== undefined && <Text style={style.figure}>{figure}</Text>}
        {note !== undefined && <Text style={[style.text, style.note]}>{note}</Text>}
        {endTime > 0 && <Countdown endTime={endTime} />}
      </View>
    </TouchableOpacity>
  );
};

/** Banners of current activities about bots. Renders nothing if there are none. */
export const CreateBotBannerV2 = ({ banners }: { banners: readonly BotBanner[] }) => {
  // Stays above the early return, since hooks must run in the same order on every render, with or
  // without banners.
  const slideWidth = useWindowDimensions().width - pageMargins;
  if (!banners.length) return null;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      snapToInterval={slideWidth + gap}
      decelerationRate="fast"
      contentContainerStyle={{ gap }}
    >
      {banners.map((banner) => (
        <CreateBotBannerV2Item key={banner.title} banner={banner} />
      ))}
    </ScrollView>
  );
};

/**
 * The two countdown segments look like one pill: the word has a filled background and rounded
 * start corners, the time only an outline and rounded end corners. Start and end swap sides in
 * right-to-left languages.
 */
const styles = createStyles((t) => ({
  slide: {
    justifyContent: 'space-between',
    gap: 12,
    padding: 16,
    borderRadius: corner.card,
    overflow: 'hidden',
    backgroundColor: t.divider,
  },
  texts: { gap: 4, maxWidth: '75%' },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.accentSub },
  footer: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: 8 },
  figure: { ...font.title, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  note: { flexShrink: 1 },
  countdown: { flexDirection: 'row', marginStart: 'auto' },
  segment: {
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderWidth: 1,
    borderColor: t.bg,
    ...font.label,
    color: t.accent,
  },
  word: { borderStartStartRadius: 4, borderEndStartRadius: 4, backgroundColor: t.bg },
  time: { borderStartEndRadius: 4, borderEndEndRadius: 4, fontVariant: ['tabular-nums'] },
}));
