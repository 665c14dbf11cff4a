/*
 * Turns a post into the data of a poster for sharing. Without a signal, the poster quotes the
 * title and text; with one, it shows the trade's prices and their change instead, and the written
 * text is left out. The last price is taken once per call, so a poster already built doesn't
 * follow the market.
 */
import { Text, View } from 'react-native';
import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { coinName, num, percentText, toneOf, unknown } from '@/bot/card/figureTexts';
import { latestPrice } from '@/bot/latestPrice';
import { inviteLink } from '@/share/links';
import type { PosterData } from '@/share/poster';
import { quoted } from '../people/quoted';
import type { Post } from '../posts/post';

/**
 * The fixed font scale and the line limits bound the height, however long the text is: 2 * 26 for
 * the title, a gap of 8 and 7 * 20 for the text make 200 at most.
 */
const Quote = ({ title, text }: Pick<Post, 'title' | 'text'>) => {
  const style = useStyle(styles);
  return (
    <View style={style.quote}>
      {title !== '' && (
        <Text allowFontScaling={false} numberOfLines={2} style={style.title}>
          {title}
        </Text>
      )}
      <Text allowFontScaling={false} numberOfLines={7} style={style.text}>
        {text}
      </Text>
    </View>
  );
};

/** What somebody has written, or told of a trade, as a picture to pass on. */
export const postPoster = ({ author, title, text, signal }: Post): PosterData => {
  const name = quoted(author.name) || $st('community_somebody');
  const link = inviteLink(accountInfo.read().referralCode);
  if (!signal) return { title: name, rows: [], link, view: <Quote title={title} text={text} /> };
  const { base, quote, isLong, price, closePrice } = signal;
  const end = closePrice ?? latestPrice({ base, quote });
  // NaN marks a missing last price, and is replaced by `unknown` before it is displayed.
  const percent = end ? (Number(end) / Number(price) - 1) * 100 : Number.NaN;
  // The value keeps the sign of the price, the tone follows the profit: a short opened at 200 and
  // now at 150 has the value -25, but passes 25 to `toneOf`.
  return {
    title: `${coinName(base)}/${coinName(quote)}`,
    coin: coinName(base),
    tags: [$st(isLong ? 'community_signal_long' : 'community_signal_short'), name],
    main: {
      label: $st('community_signal_moved'),
      value: Number.isNaN(percent) ? unknown : percentText(percent),
      tone: toneOf(isLong ? percent : -percent),
    },
    rows: [
      { title: $st('community_signal_price'), value: num(price) },
      {
        title: $st(closePrice ? 'community_signal_end' : 'community_signal_latest'),
        value: end ? num(end) : unknown,
      },
    ],
    link,
  };
};

const styles = createStyles((t) => ({
  quote: { gap: 8 },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '600', color: t.accent },
  text: { fontSize: 14, lineHeight: 20, color: t.accent },
}));
