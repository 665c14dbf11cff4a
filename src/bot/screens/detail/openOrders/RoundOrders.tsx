/*
 * Shows the running round of a martingale: its start signal, its position and the ladder of its
 * orders. `RoundOrders` loads the latest rounds and the open orders, waits until it has both, and
 * determines which coin's round is shown. `RunningRound` then combines that round with the
 * matching open orders, the latest price and the bot's settings. The selected coin is just a
 * preference, since its round can end at any time while the tab is open.
 */
import { useState } from 'react';
import { ScrollView, Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { botData } from '@/bot/card/botState';
import { amountFigure, priceFigure } from '@/bot/card/figureTexts';
import { areRangesHidden, canBeChanged } from '@/bot/card/pageOfBot';
import { roundSignalOf } from '@/bot/change/adjust/roundSignal';
import { recordsKeyOf } from '@/bot/change/changeBot';
import type { TabProps } from '@/bot/detail/BotDetail';
import { _queryGridOrderOpenOrdersWithRestApi } from '@/bot/detail/records/exchangeOrders';
import type { Round } from '@/bot/detail/records/rounds';
import { useLatestRounds } from '@/bot/detail/records/useLatestRounds';
import { positionOfRound, roundLadder } from '@/bot/detail/roundLadder';
import { roundSignalName } from '@/bot/martingale/signals';
import { useMarketSignals } from '@/bot/martingale/useMarketSignals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { CardFigures } from '@/bot/screens/card/CardFigures';
import { showRoundSignal } from '@/bot/screens/change/openers';
import { MGTOpenOrdersLine } from '@/bot/screens/components/MGTOpenOrdersLine';
import { RSISignalIconography } from '@/bot/screens/components/RSISignalIconography';
import { Parameter } from '@/bot/screens/detail/parameters/Parameter';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { coinName } from '@/market/pair/coinName';
import { useLatestPrice } from '@/market/ticker/latestPrice';
import { toOptionalText } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import type { SpotOrder } from '@/spot/orders/SpotOrder';

interface RoundProps {
  bot: ExchangeOrder;
  round: Round;
  /**
   * Open orders of the whole bot, which can belong to several coins. `RunningRound` filters them
   * by the coin of its round before it builds the ladder.
   */
  openOrders: readonly SpotOrder[];
}

/**
 * Futures martingales show their position and entry price. Spot ones show both coins they hold and
 * the average cost instead, where a missing quote amount is passed on as `NaN` rather than as 0,
 * which would look like a real balance.
 */
const RunningRound = ({ bot, round, openOrders }: RoundProps) => {
  const st = useStr();
  const style = useStyle(styles);
  // The base coin comes from the round, as a bot with several coins has one round for each. The
  // quote coin is the same for all of them. Symbol, latest price and figures below all depend on
  // this pair, so using the bot's own base could mix the prices of two coins.
  const pair = { base: round.base, quote: bot.quote };
  const symbol = useSymbolWithDefault(`${pair.base}/${pair.quote}`);
  const latestPrice = useLatestPrice(pair);
  const position = positionOfRound(round);
  const data = botData(bot);
  // The bot's setting for the start of the next round: a market signal, a delay or a manual start.
  const startRule = roundSignalOf(bot);
  // If `startRule` is a market signal, `marketSignal` has its name and description. `true`: loads all available signals.
  const { signal: marketSignal, listed: availableSignals } = useMarketSignals(bot, true);
  // Both conditions are needed: a bot that could be changed still doesn't offer its start signal
  // here while its ranges are hidden.
  const canChange = canBeChanged(bot) && !areRangesHidden(bot);
  return (
    <>
      <Text style={style.title}>{st('bot_detail_round', { round: round.round })}</Text>
      {marketSignal && (
        <Text style={style.text}>
          {[`${marketSignal.name}.`, marketSignal.description].filter(Boolean).join(' ')}
        </Text>
      )}
      {startRule.signal_type.startsWith('rsi') && <RSISignalIconography />}
      <CardFigures
        figures={
          bot.exchangeMTGFuturesOrder
            ? [
                amountFigure(st('order_detail_place_header_confirmed_value'), position.amount, pair.base),
                priceFigure(st('bot_card_entry'), position.average, pair),
              ]
            : [
                amountFigure(
                  st('bot_detail_held', { coin: coinName(pair.base) }),
                  position.amount,
                  pair.base,
                ),
                // The remaining quote coins, which the bot can use for any of its pairs.
                amountFigure(
                  st('bot_detail_held', { coin: coinName(pair.quote) }),
                  bot.exchangeMTGOrder?.currentQuoteAmount ?? Number.NaN,
                  pair.quote,
                ),
                priceFigure(st('order_average_cost'), position.average, pair),
              ]
        }
      />
      {canChange && (
        <Parameter
          title={st('bot.mtg.futures.signal.name')}
          value={roundSignalName(startRule, availableSignals)}
          onPress={() => showRoundSignal(bot)}
        />
      )}
      <MGTOpenOrdersLine
        allOrders={roundLadder(
          round,
          openOrders.filter(({ base }) => base === round.base),
        )}
        from="detail"
        // Spot martingales have no trend: they are always long.
        trend={bot.exchangeMTGFuturesOrder?.trend ?? 'long'}
        symbol={symbol}
        currentPrice={latestPrice}
        estimateLiquidationPrice={toOptionalText(data.maint_price)}
      />
    </>
  );
};

/**
 * Running round of a martingale. This bot increases its position each time the price moves against it, to improve the average entry
 * price. A round ends when the whole position is closed. With several coins, each has a round of its own.
 */
export const RoundOrders = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const style = useStyle(styles);
  // Undefined until the user taps a pill. It stores the coin rather than the round, so the choice
  // still applies when the next round of the same coin starts.
  const [selectedBase, setSelectedBase] = useState<string>();
  const { id, orderType } = bot;
  const latestRounds = useLatestRounds(bot, isVisible);
  // Refreshed every 5 seconds, but only while the tab is visible.
  const openOrders = useQuery({
    key: [...recordsKeyOf(id), 'openOrders', orderType],
    // Unlike for hedge grids, no trend is passed. One request serves all coins of the bot, so
    // switching between them doesn't load anything.
    queryFn: () => _queryGridOrderOpenOrdersWithRestApi(id, orderType),
    enabled: isVisible,
    refetchInterval: 5000,
  });
  // Both results are required, as a ladder without the open orders would be incomplete. The check
  // looks at the data and not at the errors, so a failed refresh doesn't replace the round as long
  // as the earlier data is kept.
  if (!latestRounds.data || !openOrders.data) {
    // Repeats both requests, as just one error is shown even if both have failed.
    const retry = () => Promise.all([latestRounds.refetch(), openOrders.refetch()]);
    return (
      <PageLoadingOrError
        isLoading={latestRounds.isLoading || openOrders.isLoading}
        error={latestRounds.error ?? openOrders.error}
        onRetry={retry}
      />
    );
  }
  // Finished rounds are part of the response, too. Nothing remains here if no coin has a round in
  // progress.
  const runningRounds = latestRounds.data.filter(({ isFinished }) => !isFinished);
  // If BTC and ETH are running and ETH is selected, ETH is shown. Once its round ends, `find`
  // returns nothing and BTC takes its place. `selectedBase` remains ETH, so the view returns to it
  // with its next round. The pills therefore mark `round.base`, not the stored choice.
  const round = runningRounds.find(({ base }) => base === selectedBase) ?? runningRounds[0];
  // Both responses have arrived at this point, so this means that no round is running, and not
  // that it is still loading.
  if (!round) return <EmptyComponent text={st('bot_detail_no_round')} style={style.none} />;
  return (
    <ScrollView contentContainerStyle={style.page}>
      {runningRounds.length > 1 && (
        <ChoicePills
          choices={runningRounds.map(({ base }) => ({ key: base, title: coinName(base) }))}
          chosen={round.base}
          onChoose={setSelectedBase}
          style={style.choice}
        />
      )}
      <RunningRound bot={bot} round={round} openOrders={openOrders.data} />
    </ScrollView>
  );
};

/**
 * `choice` takes back the 16 that `page` adds at the sides, so the two have to change together.
 * `none` is used outside the scroll view and thus has its own padding.
 */
const styles = createStyles((t) => ({
  page: { padding: 16, gap: 16 },
  // The pills have their own margins.
  choice: { marginHorizontal: -16, marginTop: -12 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.secondary },
  none: { paddingTop: 96, paddingHorizontal: 16 },
}));
