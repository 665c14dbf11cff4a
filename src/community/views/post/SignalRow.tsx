/*
 * Renders a trade signal as a card with its pair, direction, opening price and price change. A
 * closing price takes precedence over the live one, so a closed signal keeps its result while an
 * open one moves with the market. One percentage is computed from the raw prices and used twice:
 * as it is for the text, and turned by the trade's direction for the color.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { percentText, toneBySign, unknownText } from '@/bot/card/figureTexts';
import { priceDirectionOf, type Signal } from '@/community/posts/signal';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { coinName, pairText } from '@/market/pair/coinName';
import { priceFormat } from '@/market/pair/priceFormat';
import { useLatestPrice } from '@/market/ticker/latestPrice';

/** An expert's signal: its opening price, and the price change since then. */
export const SignalRow = ({ signal }: { signal: Signal }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { base, quote, isLong, leverage, price, closePrice } = signal;
  // Runs for closed signals too, since hooks can't be called conditionally; `closePrice` then
  // takes precedence over its result.
  const latest = useLatestPrice({ base, quote });
  const pair = useSymbol(base, quote);
  // The opening, closing and latest price share the format of the pair, so the reader can compare
  // them directly.
  const priceText = (value: string) => num(value, priceFormat(pair));
  const lastPrice = closePrice ?? latest;
  // The prices are converted to numbers first. An opening price of 200 and a last price of 150
  // give (150 / 200 - 1) * 100 = -25. Without a last price the change is NaN and not 0, which
  // would claim that the price hasn't moved.
  const percent = lastPrice ? (Number(lastPrice) / Number(price) - 1) * 100 : Number.NaN;
  // Colored by the expert's profit: a falling price is a profit for shorts.
  const tone = toneBySign(percent * priceDirectionOf(signal));
  // `undefined` has to be handled before the choice between long and short, or a signal of unknown
  // direction would be labeled as short.
  const direction =
    isLong === undefined ? unknownText : st(isLong ? 'community_signal_long' : 'community_signal_short');
  return (
    <View style={style.card}>
      <IconCoinMarket target={coinName(base)} size={32} />
      <View style={style.words}>
        <View style={style.line}>
          <Text style={style.name}>{pairText({ base, quote })}</Text>
          <Text style={[style.change, tone !== 'plain' && style[tone]]}>{percentText(percent)}</Text>
        </View>
        <View style={style.line}>
          <Text style={style.text}>
            {[
              leverage > 1 ? `${direction} ${num(leverage)}×` : direction,
              st('community_signal_at', { price: priceText(price) }),
            ].join(' · ')}
          </Text>
          <Text style={style.text}>
            {closePrice
              ? st('community_signal_closed', { price: priceText(closePrice) })
              : st('community_signal_now', { price: latest ? priceText(latest) : unknownText })}
          </Text>
        </View>
      </View>
    </View>
  );
};

/**
 * `rise` and `fall` are looked up by the tone, so these keys must match the values of
 * `toneBySign`. There is no entry for `plain`: the change then keeps the color set in `change`.
 */
const styles = createStyles((t) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: 12,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  words: { flex: 1, minWidth: 0 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  // Texts wrap if they don't fit into one line.
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 8 },
  change: { ...font.large, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  rise: { color: t.increase },
  fall: { color: t.decrease },
}));
