import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotFormProps } from '@/bot/create/BotKind';
import type { useRequiredBalance } from '@/bot/grid/balance';
import { isPositive } from '@/bot/isPositive';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { InvestField } from '@/bot/screens/create/components/InvestField';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AvailableBalanceItem, SwapFromType } from '@/wallet/views/AvailableBalanceItem';
import type { GridDraft } from './gridDraft';

interface Props extends Pick<BotFormProps, 'symbol' | 'funds'> {
  draft: GridDraft;
  change: (part: Partial<GridDraft>) => void;
  requiredBalance: ReturnType<typeof useRequiredBalance>;
  /** Coin, limits and error text of the entered amount. `max` is what the balance allows. Limits are undefined while loading. */
  amount: { coin: string; precision: number; min?: string; max?: string; problem?: string };
}

/** False while one of the values is unknown. */
const isInsufficient = (balance?: string, requiredAmount?: number) =>
  balance !== undefined &&
  requiredAmount !== undefined &&
  new SafeDecimal(requiredAmount).greaterThan(balance);

/** Available balance of both coins, with insufficient ones highlighted. */
const BothBalances = ({
  symbol,
  funds,
  requiredBalance,
}: Pick<Props, 'symbol' | 'funds' | 'requiredBalance'>) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const [lacksBase, lacksQuote] = [
    isInsufficient(funds?.base, requiredBalance.needBase),
    isInsufficient(funds?.quote, requiredBalance.needQuote),
  ];
  const text = (balance: string | undefined, precision: number, coin: string) =>
    balance === undefined ? `-- ${coin}` : num(balance, { precision, coin, rounding: 'floor' });
  return (
    <View style={style.line}>
      <Text style={[style.note, (lacksBase || lacksQuote) && style.missing]}>
        {st(lacksBase || lacksQuote ? 'trade_grid_balance_not_enough' : 'word_available')}
      </Text>
      <Text style={style.amount}>
        <Text style={lacksBase && style.missing}>{text(funds?.base, symbol.amount, symbol.baseDisplay)}</Text>
        <Text style={lacksBase && lacksQuote && style.missing}>{' + '}</Text>
        <Text style={lacksQuote && style.missing}>
          {text(funds?.quote, investmentDecimals(symbol), symbol.quoteDisplay)}
        </Text>
      </Text>
    </View>
  );
};

/** Required amount of each coin for a grid that invests both. */
const BothNeeds = ({ symbol, requiredBalance }: Pick<Props, 'symbol' | 'requiredBalance'>) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const { needBase, needQuote } = requiredBalance;
  if (needBase === undefined || needQuote === undefined) return null;
  const base = num(needBase, { precision: symbol.amount, coin: symbol.baseDisplay, rounding: 'ceil' });
  const quote = num(needQuote, {
    precision: investmentDecimals(symbol),
    coin: symbol.quoteDisplay,
    rounding: 'ceil',
  });
  return (
    <View style={style.line}>
      <Text style={style.note}>{st('grid_create_takes')}</Text>
      <Text style={style.amount}>{`${base} + ${quote}`}</Text>
    </View>
  );
};

/** Investment of a new grid. If it invests both coins (`useAllCoins`), users enter the size of each order in the base coin. */
export const GridInvest = ({ draft, change, symbol, funds, requiredBalance, amount }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const { coin, precision, min, max, problem } = amount;
  const field = {
    value: draft.invest,
    onChange: (text: string) => change({ invest: text }),
    coin,
    precision,
    min,
    problem,
  };
  // A grid that invests both coins needs some of each. If the user has none of one coin, `max` is 0, and the field offers to deposit
  // the base coin. If it is the quote coin that is missing, `paidFrom` makes the field offer that one.
  const isQuoteMissing = funds !== undefined && Number(max) === 0 && !isPositive(funds.quote);
  return (
    <View style={style.part}>
      {draft.useAllCoins ? (
        <InvestField
          {...field}
          label={st('grid_create_each')}
          available={max}
          paidFrom={isQuoteMissing ? { balance: funds.quote, coin: symbol.quoteDisplay } : undefined}
          balanceRow={
            <>
              <BothBalances {...{ symbol, funds, requiredBalance }} />
              <BothNeeds {...{ symbol, requiredBalance }} />
            </>
          }
        />
      ) : (
        <InvestField
          {...field}
          available={max}
          balanceRow={
            <AvailableBalanceItem
              symbol={symbol}
              // Analytics use this value for all spot grids.
              from={SwapFromType.grid_v4}
              available={max}
              quoteDisplay={coin}
            />
          }
        />
      )}
      {requiredBalance.tip !== undefined && <Text style={style.note}>{requiredBalance.tip}</Text>}
    </View>
  );
};

const styles = createStyles((t) => ({
  part: { gap: 12 },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  note: { ...font.label, color: t.secondary },
  amount: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  missing: { color: t.error },
}));
