import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotFormProps } from '@/bot/create/BotKind';
import type { useRequiredBalance } from '@/bot/grid/balance';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { InvestField } from '@/bot/screens/create/pieces/InvestField';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AvailableBalanceItem, SwapFromType } from '@/wallet/views/AvailableBalanceItem';
import type { GridDraft, moneyOf } from './gridDraft';

interface Props extends Pick<BotFormProps, 'symbol' | 'funds'> {
  draft: GridDraft;
  change: (part: Partial<GridDraft>) => void;
  need: ReturnType<typeof useRequiredBalance>;
  /** Its least is empty while it isn't known. */
  money: ReturnType<typeof moneyOf> & { least?: string };
  problem?: string;
}

/** Nobody lacks what isn't known. */
const isShort = (owned?: string, needed?: number) =>
  owned !== undefined && needed !== undefined && new SafeDecimal(needed).greaterThan(owned);

/** What both coins must cover, with what is missing in the colour of trouble. */
const BothBalances = ({ symbol, funds, need }: Pick<Props, 'symbol' | 'funds' | 'need'>) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const [lacksBase, lacksQuote] = [
    isShort(funds?.base, need.needBase),
    isShort(funds?.quote, need.needQuote),
  ];
  const text = (owned: string | undefined, precision: number, coin: string) =>
    owned === undefined ? `-- ${coin}` : num(owned, { precision, coin, rounding: 'floor' });
  return (
    <View style={style.line}>
      <Text style={[style.note, (lacksBase || lacksQuote) && style.missing]}>
        {st(lacksBase || lacksQuote ? 'trade_grid_balance_not_enough' : 'word_available')}
      </Text>
      <Text style={style.amount}>
        <Text style={lacksBase && style.missing}>{text(funds?.base, symbol.amount, symbol.baseDisplay)}</Text>
        <Text style={lacksBase && lacksQuote && style.missing}>{' + '}</Text>
        <Text style={lacksQuote && style.missing}>
          {text(funds?.quote, moneyDecimals(symbol), symbol.quoteDisplay)}
        </Text>
      </Text>
    </View>
  );
};

/** What a grid that is paid with both coins will take of each. */
const BothNeeds = ({ symbol, need }: Pick<Props, 'symbol' | 'need'>) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const { needBase, needQuote } = need;
  if (needBase === undefined || needQuote === undefined) return null;
  const base = num(needBase, { precision: symbol.amount, coin: symbol.baseDisplay, rounding: 'ceil' });
  const quote = num(needQuote, {
    precision: moneyDecimals(symbol),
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

/** The money of a new grid, in the coin that it is counted in. */
export const GridInvest = ({ draft, change, symbol, funds, need, money, problem }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const { invest, useAllCoins } = draft;
  const { coin, precision, available, least } = money;
  return (
    <View style={style.part}>
      <InvestField
        label={useAllCoins ? st('grid_create_each') : undefined}
        value={invest}
        onChange={(text) => change({ invest: text })}
        coin={coin}
        precision={precision}
        available={available}
        least={least}
        problem={problem}
        balance={
          useAllCoins ? (
            <>
              <BothBalances {...{ symbol, funds, need }} />
              <BothNeeds {...{ symbol, need }} />
            </>
          ) : (
            <AvailableBalanceItem
              symbol={symbol}
              from={SwapFromType.grid_v4}
              available={available}
              quoteDisplay={coin}
            />
          )
        }
      />
      {need.tip !== undefined && <Text style={style.note}>{need.tip}</Text>}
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
