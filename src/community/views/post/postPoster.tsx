import { Image, Text, View } from 'react-native';
import { accountInfo } from '@/account/state/accountInfo';
import { $num } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { percentText, toneBySign, unknownText } from '@/bot/card/figureTexts';
import { isolatedName } from '@/community/people/isolatedName';
import type { Post } from '@/community/posts/post';
import { priceDirectionOf } from '@/community/posts/signal';
import { coinName, pairText } from '@/market/pair/coinName';
import { latestPrice } from '@/market/ticker/latestPrice';
import { DateUtils } from '@/network/date/DateUtils';
import { inviteLink } from '@/share/links';
import type { PosterData } from '@/share/poster';

/** Approximate number of characters in a line, and the maximum length of a text on a poster. */
const [lineLength, maxLength] = [42, 600];
const lineHeight = 20;

/** Start of a text that fits into the given number of lines. */
const excerptOf = (text: string, lines: number): string => {
  let [fittingLength, linesLeft] = [0, lines];
  for (const paragraph of text.split('\n')) {
    if (linesLeft <= 0) break;
    const lineBreak = 1;
    fittingLength += Math.min(paragraph.length, linesLeft * lineLength) + lineBreak;
    linesLeft -= Math.max(1, Math.ceil(paragraph.length / lineLength));
  }
  return text.slice(0, Math.min(fittingLength, maxLength)).trimEnd();
};

interface ExcerptProps extends Pick<Post, 'title' | 'text'> {
  picture?: string;
  /** Number of lines that fit on the poster. */
  lines: number;
}

/** Title, text and first picture of a post, as far as they fit. */
const PostExcerpt = ({ title, text, picture, lines }: ExcerptProps) => {
  const st = useStr();
  const style = useStyle(styles);
  // A title takes the space of three lines of text.
  const textLines = lines - (title ? 3 : 0);
  // With a picture, use only half of the space for the text.
  const pictureLines = picture ? Math.floor(textLines / 2) : 0;
  const displayedText = excerptOf(text, textLines - pictureLines);
  const isCut = displayedText.length < text.trimEnd().length;
  return (
    <View style={style.excerpt}>
      {title !== '' && (
        <Text allowFontScaling={false} numberOfLines={2} style={style.title}>
          {title}
        </Text>
      )}
      {displayedText !== '' && (
        <Text allowFontScaling={false} numberOfLines={textLines - pictureLines} style={style.text}>
          {isCut ? `${displayedText}…` : displayedText}
        </Text>
      )}
      {isCut && (
        <Text allowFontScaling={false} numberOfLines={1} style={style.more}>
          {st('share_content_more_tips')}
        </Text>
      )}
      {picture !== undefined && (
        <Image source={{ uri: picture }} style={[style.picture, { height: pictureLines * lineHeight }]} />
      )}
    </View>
  );
};

/**
 * Poster by which a user shares a post. If the post is a signal, which is a trade published by an expert, the poster shows how far
 * the price has moved since the trade was opened.
 */
export const postPoster = ({ author, time, title, text, pictures, signal }: Post): PosterData => {
  const name = isolatedName(author.name) || $st('community_somebody');
  const link = inviteLink(accountInfo.read().referralCode);
  const date = DateUtils.dateFormatter(time, 'YEAR_DAY');
  if (!signal)
    return {
      title: name,
      avatar: author.avatar,
      tags: [date],
      rows: [],
      link,
      renderContent: (layout) => (
        <PostExcerpt title={title} text={text} picture={pictures[0]} lines={layout.textLines} />
      ),
    };
  const { isLong, price, closePrice } = signal;
  const pair = { base: signal.base, quote: signal.quote };
  const lastPrice = closePrice ?? latestPrice(pair);
  const percent = lastPrice ? (Number(lastPrice) / Number(price) - 1) * 100 : Number.NaN;
  return {
    title: pairText(pair),
    coin: coinName(pair.base),
    tags: [
      ...(isLong === undefined ? [] : [$st(isLong ? 'community_signal_long' : 'community_signal_short')]),
      name,
      date,
    ],
    main: {
      label: $st('community_signal_moved'),
      value: percentText(percent),
      // A falling price has a minus, but the color of a profit if the signal is short.
      tone: toneBySign(percent * priceDirectionOf(signal)),
    },
    rows: [
      { title: $st('community_signal_price'), value: $num(price) },
      {
        title: $st(closePrice ? 'community_signal_end' : 'community_signal_latest'),
        value: lastPrice ? $num(lastPrice) : unknownText,
      },
    ],
    quote: text,
    link,
  };
};

const styles = createStyles((t) => ({
  excerpt: { gap: 8, flexShrink: 1, overflow: 'hidden' },
  title: { ...font.title, fontWeight: '600', color: t.accent },
  text: { fontSize: 14, lineHeight, color: t.accent },
  more: { ...font.label, color: t.secondary },
  picture: { borderRadius: corner.card, backgroundColor: t.fill },
}));
