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
  /** Inverted prices, as sent to the server, in the order of display. Undefined where the field is empty. */
  prices: readonly (string | undefined)[];
  displayedPair: ExchangeSymbol;
}

/**
 * Shows at which prices a coin-margined bot really trades. They differ slightly from the typed ones, which are inverted and then
 * rounded to the steps of the traded pair.
 */
export const TradedPrices = ({ mode, prices, displayedPair }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  if (mode !== GridFuturesMode.coin_m || !prices.some(Boolean)) return null;
  const { precision, quoteDisplay } = displayedPair;
  const textsOf = (price?: string) =>
    price ? [num(parseRealPriceToDisplay(price, precision, mode), { precision })] : [];
  const title = st('futures_perp_cm_real_price_range', {
    range: `${prices.flatMap(textsOf).join(' ~ ')} ${quoteDisplay}`,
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
