/*
 * Renders the user's running arbitrage bots as a header and one pressable row for each bot.
 * `ArbitrageBots` gets the loaded property, the totals calculated from it and the state of its
 * request from the page. `arbitrageFinanceData` combines the bots with prices and the total
 * investment, and the component formats the resulting figures. `property` and `totals` must belong
 * together, or the shares in the rows would refer to a different sum.
 */
import { Text, View } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isOrderType } from '@/bot/read/innerRecords';
import { ArbitrageOrderHeader } from '@/bot/views/ArbitrageOrderHeader';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { QueryStatus } from '@/component/loading/PageLoadingOrError';
import { VolatileText } from '@/component/text/VolatileText';
import { arbitrageFinanceData } from '@/earn/overview/arbitrageFinanceData';
import type { FinanceProperty, useFSTotalInvestProfitAndTickers } from '@/earn/overview/property';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { shareFormat } from '@/network/number/moneyFormat';

interface Props {
  /** The user's investments and profits in earn products. Undefined while loading. */
  property?: FinanceProperty;
  /** Sums of `property`, calculated at current prices. */
  totals: ReturnType<typeof useFSTotalInvestProfitAndTickers>;
  /** Request for `property`. */
  query: QueryStatus;
}

/** Running arbitrage bots with their share of the total investment and their profit. */
export const ArbitrageBots = ({ property, totals, query }: Props) => {
  const st = useStr();
  const num = useNum();
  const valueText = useValueText();
  const style = useStyle(styles);
  // Undefined while the property is unknown, but an empty list once it has loaded without bots.
  // The header therefore gets no count in the first case and 0 in the second.
  const orders = property && (property.arbitrage_orders ?? []);
  // The rows don't wait for the totals. Until these are known, the price map is empty and the sum
  // is NaN rather than 0, as 0 would pass for a real total.
  const rows = arbitrageFinanceData(
    orders ?? [],
    totals?.tickerMap ?? new Map(),
    totals?.arbitrageInvestSum ?? Number.NaN,
  );
  // The header is rendered even without rows: the page also shows this component after a failed
  // request, and `query` tells the header about it.
  return (
    <View>
      <ArbitrageOrderHeader title={st('earn_overview_bots')} count={orders?.length} query={query} />
      {rows.map(({ info, fundingProfit, botProfit, investShare }) => {
        // The defaults replace fields that are undefined, but not those that are null.
        const { hm_order_id: orderId = '', hm_order_type: orderType = '', base = '', quote = '' } = info;
        // The type is checked again in `onPress`, so an unknown one never reaches the route. A
        // funding profit that is missing, NaN, 0 or negative fails the `> 0` test and gets no
        // line. The bot's profit waits for `totals`, which supplies the prices.
        return (
          <TouchableOpacity
            key={orderId}
            role="link"
            // Despite its name, `gridProDetail` also shows arbitrage bots. Types that this version doesn't know have no page.
            disabled={!isOrderType(orderType)}
            onPress={() => isOrderType(orderType) && navigate('gridProDetail', { orderId, orderType })}
            style={style.row}
          >
            <View style={style.start}>
              <Text style={style.name}>
                {`${SymbolDataProvider.getCoinDisplay(base)}/${SymbolDataProvider.getCoinDisplay(quote)}`}
              </Text>
              <Text style={style.quiet}>
                {st('earn_overview_share', { share: num(investShare, shareFormat) })}
              </Text>
              {Number(fundingProfit) > 0 && (
                <Text style={style.quiet}>
                  {st('earn_overview_funding', { amount: valueText(fundingProfit) })}
                </Text>
              )}
            </View>
            <View style={style.end}>
              <Text style={style.name}>{valueText(info.investment)}</Text>
              {totals && (
                <VolatileText value={botProfit} style={style.profit}>
                  {valueText(botProfit, { sign: 'always' })}
                </VolatileText>
              )}
            </View>
          </TouchableOpacity>
        );
      })}
    </View>
  );
};

/**
 * `start` can shrink, so that long names wrap instead of pushing the amounts out of the row.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 56,
    paddingVertical: 4,
    flexDirection: 'row',
    gap: 16,
    alignItems: 'center',
    justifyContent: 'space-between',
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  start: { flexShrink: 1 },
  end: { alignItems: 'flex-end' },
  name: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  quiet: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  profit: { ...font.label, fontVariant: ['tabular-nums'] },
}));
