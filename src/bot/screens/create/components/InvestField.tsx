import { createContext, type ReactNode, use } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isPositive } from '@/bot/isPositive';
import { useAmountAndShare } from '@/bot/orderSize/useAmountAndShare';
import { missingAmount } from '@/bot/screens/components/FuturesFunds';
import { VButton } from '@/component/button/VButton';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { balanceFormat } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { BalanceUnknown } from '@/wallet/views/BalanceUnknown';
import { useFuturesFunds } from '@/wallet/views/useUSDTSheetByTraderToBot';
import { FieldProblem } from './FieldProblem';
import { investProblem } from './investProblem';

/** Provided by forms while their balance is loading. The field shows a notice then. */
export const IsBalanceLoadingContext = createContext(false);

/** False in forms that are paid by a leading bot or with demo money: a deposit or a transfer of the user doesn't help them. */
export const IsPaidByAccountContext = createContext(true);

interface Props {
  value: string;
  onChange: (text: string) => void;
  /** Display name of the coin. */
  coin: string;
  precision: number;
  /** Available balance in the unit of `value`. Undefined while loading. */
  available?: Numeric;
  /**
   * The balance that pays, if `value` has another unit. For example, the user enters a quantity of SOL and pays in dollars: a
   * `balance` of 1000 USDT suffices for an `available` quantity of 10 SOL.
   */
  paidFrom?: { balance?: Numeric; coin: string };
  /** Minimum investment. Undefined or empty while loading. */
  min?: Numeric;
  /** Maximum investment. Undefined while loading, or without a limit. */
  max?: Numeric;
  label?: string;
  /** Error text of the amount. */
  problem?: string;
  /** Replaces the balance row of the user's account, such as by one that offers a conversion. */
  balanceRow?: ReactNode;
}

/**
 * Returns how much the user lacks for the entered amount, or for the minimum if that is higher, in the coin that pays. Undefined
 * if the balance suffices or the price is unknown, `NaN` if the balance is empty and the amount unknown.
 */
const missingMoney = ({ value, min, available = 0, paidFrom }: Props): SafeDecimal | undefined => {
  const needed = SafeDecimal.max(isPositive(value) ? value : 0, isPositive(min) ? min : 0);
  const missing = missingAmount(needed, available);
  if (!missing || paidFrom?.balance === undefined) return missing;
  // Without a price, `available` is unknown, and the balance may suffice.
  if (isPositive(paidFrom.balance) && !isPositive(available)) return undefined;
  // In the example of `paidFrom`, 2 missing SOL cost 200 USDT.
  return missing.div(available).times(paidFrom.balance);
};

/** Helps users who lack money: a transfer from their futures account, if that has enough, or else a deposit if they have none. */
const FundingButton = (props: Props) => {
  const st = useStr();
  const { balance, coin } = props.paidFrom ?? { balance: props.available, coin: props.coin };
  const transferButton = useFuturesFunds(coin, missingMoney(props));
  if (transferButton) return <VButton {...transferButton} />;
  if (isPositive(balance)) return null;
  return <VButton text={st('bot_create_deposit', { coin })} onPress={() => navigate('Deposit')} />;
};

const AmountRow = ({ label, amount }: { label: string; amount: string }) => {
  const style = useStyle(styles);
  return (
    <View style={style.line}>
      <Text style={style.note}>{label}</Text>
      <Text style={style.amount}>{amount}</Text>
    </View>
  );
};

/** Investment of a new bot, also selectable as a share of the balance. */
export const InvestField = (props: Props) => {
  const { value, onChange, coin, precision, available, min, max, label, problem, balanceRow } = props;
  const { balance, coin: payingCoin } = props.paidFrom ?? { balance: available, coin };
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  /** Whether the user prefers a slider or buttons. */
  const pickerKind = useAppPreferences('percentageRateSetting');
  const { share, setShare } = useAmountAndShare(
    { text: value, onChange, decimals: precision },
    { balance: available ?? 0 },
  );
  const name = label ?? st('bot_grid_confirm_invest');
  const isPaidByAccount = use(IsPaidByAccountContext);
  const balanceText =
    balance === undefined
      ? `-- ${payingCoin}`
      : num(balance, { ...balanceFormat(balance, payingCoin), coin: payingCoin });
  const hasMin = min !== undefined && min !== '';
  // A maximum of 0 is shown, too: the quota is used up.
  const hasMax = max !== undefined && max !== '' && Number(max) >= 0;
  return (
    <View style={style.field}>
      <TradeInputV2
        label={name}
        value={value}
        onTextChanged={onChange}
        precision={precision}
        suffix={coin}
        isError={problem !== undefined}
      />
      <FieldProblem text={problem} />
      <FractionPicker
        label={name}
        share={share}
        kind={pickerKind}
        disabled={!(Number(available) > 0)}
        onChange={setShare}
      />
      {(isPaidByAccount ? balanceRow : undefined) ?? (
        <AmountRow label={st('word_available')} amount={balanceText} />
      )}
      {use(IsBalanceLoadingContext) && <BalanceUnknown />}
      {hasMin && (
        <AmountRow label={st('bot_create_least')} amount={num(min, { precision, coin, rounding: 'ceil' })} />
      )}
      {hasMax && (
        <AmountRow label={st('bot_create_most')} amount={num(max, { precision, coin, rounding: 'floor' })} />
      )}
      {isPaidByAccount && balance !== undefined && <FundingButton {...props} />}
    </View>
  );
};

/** Validates the investment against the balance and the limits of the bot. An empty field is an error after `isSubmitted`. */
export const CheckedInvestField = ({
  isSubmitted,
  ...field
}: Omit<Props, 'problem'> & { isSubmitted: boolean }) => {
  // Updates the error text after a change of language.
  useLocale();
  return <InvestField {...field} problem={investProblem(field.value, { ...field, isSubmitted })} />;
};

const styles = createStyles((t) => ({
  field: { gap: 8 },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  note: { ...font.label, color: t.secondary },
  amount: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
}));
