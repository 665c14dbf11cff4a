import { useStr } from '@/base/texts/translate';
import { useAmountAndShare } from '@/bot/orderSize/useAmountAndShare';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/order/choices/appPreferences';

interface Props {
  /** Amount in the input field. */
  value: string;
  decimals: number;
  /** Maximum withdrawal. Undefined while loading. */
  max?: string;
  /** Amount of which the slider selects a fraction: the maximum, or the whole investment. */
  total?: Numeric;
  onChange: (amount: string) => void;
}

/** Slider below an amount that leaves a bot. It stops at the maximum. */
export const WithdrawalSlider = ({ value, decimals, max = '0', total = max, onChange }: Props) => {
  const st = useStr();
  /** Whether the user prefers a slider or buttons. */
  const kind = useAppPreferences('percentageRateSetting');
  const { share, setShare } = useAmountAndShare({ text: value, onChange, decimals }, { balance: total });
  const isPossible = new SafeDecimal(max).greaterThan(0) && new SafeDecimal(total).greaterThan(0);
  const select = (selected: number) => {
    // The fraction of the maximum is rounded, and can be a cent less.
    if (new SafeDecimal(total).times(selected).lessThan(max)) setShare(selected);
    else onChange(max);
  };
  return (
    <FractionPicker
      label={st('bot_money_amount')}
      {...{ share, kind }}
      disabled={!isPossible}
      onChange={select}
    />
  );
};
