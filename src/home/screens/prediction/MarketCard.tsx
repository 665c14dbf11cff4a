/*
 * Shows a market's title, the chance of "Yes" as a percentage and a bar, the prices of both
 * outcomes, and the end date. All prices are looked up by outcome in the market's tokens, and a
 * missing one is carried as NaN until it is drawn as "--".
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Card } from '@/component/layout/Card';
import { FractionBar } from '@/component/progress/FractionBar';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { PredictMarket } from './PredictOnChainAPI';
import { TPredictOnChain } from './TPredictOnChain';

/**
 * These names are compared with the outcomes in the data, so they must not be translated. The
 * labels on the card come from the app's texts.
 */
const { Yes, No } = TPredictOnChain.TokenOutcome;

/** A prediction market with the prices of its outcomes. The price of "Yes" is also its probability. */
export const MarketCard = ({ market }: { market: PredictMarket }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  const { title, endTime, tokens } = market;
  // `??` replaces only a missing token or price, so a real price of 0 remains 0. NaN lets the code
  // below tell "unknown" from "worthless".
  const priceOf = (outcome: string) => tokens.find((token) => token.outcome === outcome)?.price ?? Number.NaN;
  // The same number is shown in two forms: a price of 0.627 gives 63% in the large figure, rounded
  // half up to a whole percentage, and 0.627 in the row below.
  const probability = priceOf(Yes);
  const hasProbability = !Number.isNaN(probability);
  // Without an end time the date is "--", and the label next to it is the one for a market that is
  // still open.
  const date = endTime ? year_day(endTime) : '--';
  // The translated name is also the React key of its text, so the two labels have to differ in
  // each language.
  const outcomes = [
    [st('predict_yes'), priceOf(Yes)],
    [st('word_no'), priceOf(No)],
  ] as const;
  return (
    <Card isFramed style={style.card}>
      <Text style={style.title}>{title ?? '--'}</Text>
      <View style={style.probability}>
        <Text style={style.figure}>
          {hasProbability ? num(probability, { style: 'percent', precision: 0, rounding: 'half_up' }) : '--'}
        </Text>
        <Text style={style.caption}>{st('predict_chance')}</Text>
      </View>
      <FractionBar share={probability} height={6} />
      <View style={style.footer}>
        {outcomes.map(([name, price]) => (
          <Text key={name} style={style.caption}>
            {`${name} `}
            <Text style={style.price}>
              {Number.isNaN(price) ? '--' : num(price, { precision: 3, pad: true })}
            </Text>
          </Text>
        ))}
        <Text style={[style.caption, style.end]}>
          {`${st(endTime && endTime < now() ? 'predict_ended' : 'predict_ends')} ${date}`}
        </Text>
      </View>
    </Card>
  );
};

/**
 * The automatic start margin pushes the end date to the far side of the footer. The footer may
 * wrap, so long labels or large fonts move the date to another line instead of squeezing the
 * prices.
 */
const styles = createStyles((t) => ({
  card: { marginHorizontal: 16, marginTop: 12, borderRadius: corner.control, gap: 8 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  probability: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  figure: {
    ...font.figure,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  caption: { ...font.label, color: t.secondary },
  footer: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16, rowGap: 4, marginTop: 4 },
  price: { fontWeight: '600', fontVariant: ['tabular-nums'], color: t.accent },
  end: { marginStart: 'auto' },
}));
