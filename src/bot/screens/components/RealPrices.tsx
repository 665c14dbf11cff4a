import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';

interface Props {
  mode: GridFuturesMode;
  /** As the pair is traded, in the order in which they are shown. What isn't typed is missing. */
  prices: readonly (string | undefined)[];
  shown: ExchangeSymbol;
}

/** The steps of a coin-margined pair are not those of the prices that are typed: this tells what becomes of them. */
export const RealPrices = ({ mode, prices, shown }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  if (mode !== GridFuturesMode.coin_m || !prices.some(Boolean)) return null;
  const { precision, quoteDisplay } = shown;
  const textOf = (price?: string) =>
    price ? num(parseRealPriceToDisplay(price, precision, mode), { precision }) : '--';
  const title = st('futures_perp_cm_real_price_range', {
    range: `${prices.map(textOf).join(' ~ ')} ${quoteDisplay}`,
  });
  const explain = () =>
    showExplanation({
      title,
      content: st('futures_perp_cm_price_display_desc'),
    });
  return <DottedUnderlineText value={title} onPress={explain} textStyle={style.text} />;
};

const styles = createStyles((t) => ({
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
