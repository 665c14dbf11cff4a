/*
 * Lists what a basket bot holds and has held, as a series of compositions. The current one is
 * calculated from the bot's record and, while it runs, live prices. The ones in between come from
 * a request for the history of changes, and the first again from the record. Both the prices and
 * the request wait until the tab is visible.
 */
import { ScrollView, Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { recordsKeyOf } from '@/bot/change/changeBot';
import type { TabProps } from '@/bot/detail/BotDetail';
import { changedHoldingsOf, firstHoldingsOf, type Holding, holdingsOf } from '@/bot/detail/composition';
import { querySRModifyCoinRecord } from '@/bot/detail/records/portfolioRequests';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { coinName } from '@/market/pair/coinName';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { balanceFormat, shareFormat } from '@/network/number/moneyFormat';
import { useQuery } from '@/network/query/useQuery';

/**
 * One heading with a row for each coin. A missing share or value is shown as "--", so a coin
 * without a price still has its row and amount. The coin is the React key, so it must occur only
 * once in `holdings`.
 */
const Composition = ({ title, holdings, quote }: { title: string; holdings: Holding[]; quote: string }) => {
  const style = useStyle(styles);
  const num = useNum();
  return (
    <View style={style.composition}>
      <Text style={style.title} role="heading">
        {title}
      </Text>
      {holdings.map(({ coin, name, amount, value, share }) => (
        <View key={coin} style={style.row}>
          <IconCoinMarket target={coin} size={24} />
          <View style={style.coin}>
            <Text style={style.name}>{name}</Text>
            <Text style={style.quiet}>{num(amount, { precision: 8 })}</Text>
          </View>
          <View>
            <Text style={style.figure}>{share ? num(share, shareFormat) : '--'}</Text>
            <Text style={[style.quiet, style.figure]}>
              {value ? num(value, { ...balanceFormat(value, quote), coin: coinName(quote) }) : '--'}
            </Text>
          </View>
        </View>
      ))}
    </View>
  );
};

/** Coins of a basket bot, newest first: its current ones (or those at its end), those after each change, and those at its start. */
export const HoldingsTab = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const style = useStyle(styles);
  // The record of rebalancing bots. Other bots have none.
  const { exchangeSROrder: order, quote, isRunning } = bot;
  // Only for running bots. The record of an ended bot contains the closing prices.
  const tickers = useTickerBatch({
    symbols: (order?.coins ?? []).map(({ base }) => ({ base, quote })),
    isActive: isVisible && isRunning,
    interval: 1000,
  });
  // While this loads, fails or is disabled, the list is empty and the tab shows just the current
  // and the first composition. The same happens with two records or fewer: of four records A to D,
  // `slice(1, -1)` keeps B and C, which are displayed as C, B.
  const { data: compositions = [] } = useQuery({
    key: [...recordsKeyOf(bot.id), 'compositions'],
    queryFn: () => querySRModifyCoinRecord(bot.id),
    // Only the owner can request them.
    enabled: isVisible && order !== undefined && !bot.isPublished,
  });
  const { year_minute } = useDateFormatter();
  // Can't move further up, as the hooks above have to run on each render, even for bots without
  // this record.
  if (!order) return null;
  const basket = { order, quote, isRunning };
  // Tickers are looked up by pair, such as "BTC/USDT". The price is undefined for a coin whose
  // ticker hasn't arrived.
  const currentHoldings = holdingsOf(basket, (coin) => tickers.get(`${coin}/${quote}`)?.latest);
  return (
    <ScrollView contentContainerStyle={style.page}>
      <Composition
        title={st(isRunning ? 'bot_holdings_now' : 'bot_holdings_end')}
        holdings={currentHoldings}
        quote={quote}
      />
      {compositions
        // The first one is the start, and the last one the current composition.
        .slice(1, -1)
        .toReversed()
        .map((composition) => (
          <Composition
            key={composition.snapshotId}
            title={st('bot_records_since', { time: year_minute(composition.createTime) })}
            holdings={changedHoldingsOf(composition)}
            quote={quote}
          />
        ))}
      <Composition title={st('bot_holdings_first')} holdings={firstHoldingsOf(basket)} quote={quote} />
    </ScrollView>
  );
};

/**
 * `flex` on the coin pushes the figures to the right edge, and digits of equal width keep them
 * from shifting as prices change.
 */
const styles = createStyles((t) => ({
  page: { padding: 16, gap: 32 },
  composition: { gap: 16 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  coin: { flex: 1 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  quiet: { ...font.label, fontWeight: '400', color: t.secondary },
  figure: { textAlign: 'right', fontVariant: ['tabular-nums'], color: t.accent },
}));
