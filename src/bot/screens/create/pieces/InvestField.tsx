import { type ReactNode, useId } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isPositive } from '@/bot/isPositive';
import { amountOfShare, shareOfAmount } from '@/bot/orderSize/amountAndShare';
import { VButton } from '@/component/button/VButton';
import { SharePicker } from '@/component/choice/SharePicker';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/trade_api/choices/appPreferences';

interface Props {
  value: string;
  onChange: (text: string) => void;
  /** The coin that is counted, as it is shown, and its decimals. */
  coin: string;
  precision: number;
  /** All that can be spent; nothing while that isn't known. */
  available?: Numeric;
  /** The least that the bot takes; nothing while that isn't known. */
  least?: Numeric;
  label?: string;
  /** What is wrong with the amount. */
  problem?: string;
  /** Stands in place of the line about the balance, such as one that offers a conversion. */
  balance?: ReactNode;
}

/** What goes into a new bot: typed, or drawn as a share of the balance. */
export const InvestField = (props: Props) => {
  const { value, onChange, coin, precision, available, least, label, problem, balance } = props;
  const style = useStyle(styles);
  const { $st, $num } = useTranslators();
  const kind = useAppPreferences('percentageRateSetting');
  const problemId = useId();
  const owned = { balance: available ?? 0 };
  const amount = (known: Numeric | undefined, rounding: 'floor' | 'ceil') =>
    known === undefined || known === '' ? `-- ${coin}` : $num(known, { precision, rounding, coin });
  const name = label ?? $st('bot_grid_confirm_invest');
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
      {problem !== undefined && (
        <Text id={problemId} role="alert" style={style.problem}>
          {problem}
        </Text>
      )}
      <SharePicker
        label={name}
        share={shareOfAmount(value, owned)}
        kind={kind}
        disabled={!(Number(available) > 0)}
        onChange={(share) => onChange(amountOfShare(share, owned, precision))}
      />
      {balance ?? (
        <View style={style.line}>
          <Text style={style.note}>{$st('bot_create_available')}</Text>
          <Text style={style.amount}>{amount(available, 'floor')}</Text>
        </View>
      )}
      {available !== undefined && !isPositive(available) && (
        <VButton text={$st('bot_create_deposit', { coin })} onPress={() => navigate('Deposit')} />
      )}
      {least !== undefined && least !== '' && (
        <View style={style.line}>
          <Text style={style.note}>{$st('bot_create_least')}</Text>
          <Text style={style.amount}>{amount(least, 'ceil')}</Text>
        </View>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  field: { gap: 8 },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  note: { fontSize: 12, lineHeight: 16, color: t.secondary },
  amount: { fontSize: 12, lineHeight: 16, color: t.accent, fontVariant: ['tabular-nums'] },
  problem: { fontSize: 12, lineHeight: 16, color: t.error },
}));
