import { createContext, type ReactNode, use } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isPositive } from '@/bot/isPositive';
import { useAmountAndShare } from '@/bot/orderSize/useAmountAndShare';
import { VButton } from '@/component/button/VButton';
import { SharePicker } from '@/component/choice/SharePicker';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { balanceFormat } from '@/network/number/moneyFormat';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { BalanceUnknown } from '@/wallet/views/BalanceUnknown';
import { FieldProblem } from './FieldProblem';
import { investProblem } from './investProblem';

/** Whether the page still waits for the user's balance: forms that need it say so below their amount. */
export const IsBalanceUnknown = createContext(false);

interface Props {
  value: string;
  onChange: (text: string) => void;
  /** The coin that is counted, as it is shown, and its decimals. */
  coin: string;
  precision: number;
  /** All that can be spent; nothing while that isn't known. */
  available?: Numeric;
  /** The balance that pays, where the amount is counted in something else. */
  paidFrom?: { available?: Numeric; coin: string };
  /** The least that the bot takes; nothing while that isn't known. */
  least?: Numeric;
  /** The most that it takes; nothing where that isn't limited, or not known. */
  most?: Numeric;
  label?: string;
  /** What is wrong with the amount. */
  problem?: string;
  /** Stands in place of the line about the balance, such as one that offers a conversion. */
  balance?: ReactNode;
}

/** What goes into a new bot: typed, or drawn as a share of the balance. */
export const InvestField = (props: Props) => {
  const { value, onChange, coin, precision, available, least, label, problem, balance } = props;
  const { available: owned, coin: paid } = props.paidFrom ?? { available, coin };
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const kind = useAppPreferences('percentageRateSetting');
  const { share, setShare } = useAmountAndShare(
    { text: value, onChange, decimals: precision },
    { balance: available ?? 0 },
  );
  const name = label ?? st('bot_grid_confirm_invest');
  return (
    <View style={style.field}>
      <TradeInputV2
        label={name}
        value={value}
        onTextChanged={onChange}
        precision={precision}
        suffix={coin}
        isWrong={problem !== undefined}
      />
      <FieldProblem text={problem} />
      <SharePicker
        label={name}
        share={share}
        kind={kind}
        disabled={!(Number(available) > 0)}
        onChange={setShare}
      />
      {balance ?? (
        <View style={style.line}>
          <Text style={style.note}>{st('word_available')}</Text>
          <Text style={style.amount}>
            {owned === undefined ? `-- ${paid}` : num(owned, { ...balanceFormat(owned, paid), coin: paid })}
          </Text>
        </View>
      )}
      {use(IsBalanceUnknown) && <BalanceUnknown />}
      {owned !== undefined && !isPositive(owned) && (
        <VButton text={st('bot_create_deposit', { coin: paid })} onPress={() => navigate('Deposit')} />
      )}
      {least !== undefined && least !== '' && (
        <View style={style.line}>
          <Text style={style.note}>{st('bot_create_least')}</Text>
          <Text style={style.amount}>{num(least, { precision, coin, rounding: 'ceil' })}</Text>
        </View>
      )}
    </View>
  );
};

/** The usual one: its amount is checked against what can be spent, and what the bot takes. */
export const CheckedInvestField = ({
  isPressed,
  ...field
}: Omit<Props, 'problem'> & { isPressed: boolean }) => {
  useLocale();
  return <InvestField {...field} problem={investProblem(field.value, { ...field, isPressed })} />;
};

const styles = createStyles((t) => ({
  field: { gap: 8 },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  note: { ...font.label, color: t.secondary },
  amount: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
}));
