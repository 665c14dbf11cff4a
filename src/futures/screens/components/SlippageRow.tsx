import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { useRecommendSlippage } from '@/futures/open/oneClick/useRecommendSlippage';
import type { CustomOrderSide } from '@/order/terms';
import { openSlippageSheet } from '@/order/views/openSlippageSheet';
import { ChoiceRow } from './ChoiceRow';

interface Props {
  /** Where there are several. */
  name?: string;
  /** A part of the price; "0" for any price. */
  slippage: string;
  advised?: string;
  /** There is no room to say beside it that the exchange recommends it. */
  isNarrow?: boolean;
  onChange: (slippage: string) => void;
}

/** What the exchange recommends for positions of that side, opened or closed; nothing until it is known. */
export const useAdvisedSlippage = (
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

/** How far from the price a step at the market may trade. */
export const SlippageRow = ({ name, slippage, advised, isNarrow = false, onChange }: Props) => {
  const st = useStr();
  const textOf = useSlippageText();
  const isAdvised = Number(slippage) > 0 && Number(slippage) === Number(advised);
  const mark = isAdvised ? `(${st('one_click_trade_slippage_ai_recommend')})` : undefined;
  const choose = useStableCallback(() =>
    openSlippageSheet({
      slippage,
      advised,
      onSave: (next) => {
        onChange(next);
        return true;
      },
    }),
  );
  return (
    <ChoiceRow
      name={name ?? st('one_click_slippage')}
      value={isNarrow || !mark ? textOf(slippage) : `${textOf(slippage)} ${mark}`}
      note={isNarrow ? mark : undefined}
      onPress={choose}
    />
  );
};
