import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { useRecommendSlippage } from '@/futures/open/oneClick/useRecommendSlippage';
import type { CustomOrderSide } from '@/order/terms';
import { openSlippageSheet } from '@/order/views/openSlippageSheet';
import { ChoiceRow } from './ChoiceRow';

interface Props {
  /** Label of the row. Needed if a form has several of these rows. */
  name?: string;
  /** Share of the price, such as "0.01"; "0" allows any price. */
  slippage: string;
  /** Slippage that the exchange recommends. */
  recommended?: string;
  /** Shows the note "recommended" below the value instead of beside it. */
  isNarrow?: boolean;
  onChange: (slippage: string) => void;
}

/** Slippage that the exchange recommends for orders of this side; undefined while unknown. Loads nothing unless `isActive`. */
export const useRecommendedSlippage = (
  { base, quote }: { base: string; quote: string },
  side: CustomOrderSide,
  isActive = true,
): string | undefined =>
  useRecommendSlippage({ base, quote, trend: side === 'BUY' ? 'long' : 'short' }, isActive).slippageData
    ?.slippage;

export const useSlippageText = () => {
  const st = useStr();
  const num = useNum();
  return (slippage?: string) =>
    Number(slippage) ? num(slippage, { style: 'percent', precision: 2 }) : st('one_click_any_price');
};

/** Selects the maximum slippage of a market order. */
export const SlippageRow = ({ name, slippage, recommended, isNarrow = false, onChange }: Props) => {
  const st = useStr();
  const textOf = useSlippageText();
  const isRecommended = Number(slippage) > 0 && Number(slippage) === Number(recommended);
  const recommendedNote = isRecommended ? `(${st('one_click_trade_slippage_ai_recommend')})` : undefined;
  const changeSlippage = useStableCallback(() =>
    openSlippageSheet({
      slippage,
      recommended,
      onSave: (next) => {
        onChange(next);
        // Closes the sheet.
        return true;
      },
    }),
  );
  return (
    <ChoiceRow
      name={name ?? st('one_click_slippage')}
      value={isNarrow || !recommendedNote ? textOf(slippage) : `${textOf(slippage)} ${recommendedNote}`}
      note={isNarrow ? recommendedNote : undefined}
      onPress={changeSlippage}
    />
  );
};
