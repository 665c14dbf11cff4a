import { ScrollView, Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useValueText } from '@/base/currency/shownValue';
import { useTranslators } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VolatileText } from '@/component/text/VolatileText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useStructuredWallet } from '../../overview/dualWallet';
import {
  useFSCoinsTotalUSDT,
  useFSPropertyData,
  useFSTotalInvestProfitAndTickers,
} from '../../overview/property';
import { useHideBalance } from '../../views/useHideBalance';
import { StructuredOverviewBarGraph } from '../dual/StructuredOverviewBarGraph';
import { ArbitrageBots } from './ArbitrageBots';
import { ArbitrageHistoryProfit } from './ArbitrageHistoryProfit';
import { RunningArbitrageBot } from './RunningArbitrageBot';

interface LineProps {
  title: string;
  note?: string;
  /** In dollars; nothing until it is known. */
  invested?: Numeric;
  profit?: Numeric;
}

/** One way in which money earns: what is in it, and what it has brought. */
const Line = ({ title, note, invested, profit }: LineProps) => {
  const style = useStyle(styles);
  const valueText = useValueText();
  return (
    <View style={style.line}>
      <View style={style.words}>
        <Text style={style.text}>{title}</Text>
        {note !== undefined && <Text style={style.note}>{note}</Text>}
      </View>
      <View style={style.end}>
        {invested !== undefined && <Text style={style.figure}>{valueText(invested)}</Text>}
        {profit !== undefined && (
          <VolatileText value={String(profit)} style={style.profit}>
            {valueText(profit, { sign: 'always' })}
          </VolatileText>
        )}
        {invested === undefined && profit === undefined && <Text style={style.figure}>--</Text>}
      </View>
    </View>
  );
};

/** What dual investments hold, and the coins in which they have paid. */
const DualLine = ({ invested }: Pick<LineProps, 'invested'>) => {
  const { $st, $num } = useTranslators();
  const { data: profits } = useStructuredWallet();
  const total = useFSCoinsTotalUSDT(profits ?? []);
  const coins = profits?.map(({ coin, amounts }) =>
    $num(amounts, { precision: 8, sign: 'always', coin: SymbolDataProvider.getCoinDisplay(coin) }),
  );
  return (
    <Line
      title={$st('earn_overview_dual')}
      note={coins?.join(', ')}
      invested={invested}
      profit={profits && total}
    />
  );
};

const Overview = () => {
  const st = useStr();
  const style = useStyle(styles);
  const valueText = useValueText();
  const question = useFSPropertyData();
  const { data: property } = question;
  const totals = useFSTotalInvestProfitAndTickers(property);
  const { isHidden, toggleHidden, hideBalanceIconSource: Eye, HIDDEN_TEXT } = useHideBalance();
  const total =
    totals &&
    new SafeDecimal(totals.arbitrageInvestSum).plus(totals.lendingInvestSum).plus(totals.structuredInvestSum);
  return (
    <ScrollView contentContainerStyle={style.page}>
      <TouchableOpacity onPress={toggleHidden} style={style.head}>
        <View style={style.caption}>
          <Text style={style.text}>{st('earn_overview_total')}</Text>
          <Eye size={16} color={style.text.color} />
        </View>
        <Text style={style.total}>{isHidden ? HIDDEN_TEXT : valueText(total)}</Text>
      </TouchableOpacity>
      {!isHidden && (
        <>
          <View>
            <Line
              title={st('earn_overview_bots')}
              invested={totals?.arbitrageInvestSum}
              profit={totals?.arbitragePureProfitSum}
            />
            <Line
              title={st('earn_overview_savings')}
              invested={totals?.lendingInvestSum}
              profit={totals?.lendingAccrueProfitSum}
            />
            <DualLine invested={totals?.structuredInvestSum} />
            <Line title={st('earn_overview_staking')} profit={totals?.stakingProfitSum} />
          </View>
          <ArbitrageBots {...{ property, totals, question }} />
          {property && (
            <>
              <RunningArbitrageBot />
              <ArbitrageHistoryProfit />
              <StructuredOverviewBarGraph />
            </>
          )}
        </>
      )}
    </ScrollView>
  );
};

/** What the user's money in bots, savings and dual investments comes to, and what it brings. */
export default function EarnOverviewPage() {
  return (
    <SignedInPage title={useStr()('earn_overview')}>
      <Overview />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  page: { gap: 24, padding: 16 },
  head: { gap: 4 },
  caption: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  total: {
    fontSize: 28,
    lineHeight: 36,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  line: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
  },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: t.secondary },
  words: { flexShrink: 1 },
  note: { fontSize: 12, lineHeight: 16, color: t.secondary, fontVariant: ['tabular-nums'] },
  end: { alignItems: 'flex-end' },
  figure: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  profit: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'] },
}));
