import { useState } from 'react';
import { useIsLogin } from '@/account/state/accountHooks';
import { currentForm } from '@/base/route/currentForm';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { copiedPurchases, isRecurringPurchase } from '@/bot/copy/copiedPlan';
import { copyLimits } from '@/bot/copy/copyLimits';
import type { CopyChoice } from '@/bot/copy/copyRequest';
import { copyStopProblem } from '@/bot/copy/copyStopProblem';
import { leaderStopProblem } from '@/bot/copy/leaderStopProblem';
import { runningStrategies } from '@/bot/copy/runningStrategies';
import { startCopy } from '@/bot/copy/startCopy';
import { isPositive } from '@/bot/isPositive';
import { listingOf } from '@/bot/list/listings';
import { useBotBalance } from '@/bot/orderSize/useBotBalance';
import { useMaxInvestment } from '@/bot/orderSize/useMaxInvestment';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { InvestField, IsBalanceLoadingContext } from '@/bot/screens/create/components/InvestField';
import { investProblem } from '@/bot/screens/create/components/investProblem';
import { openCreatedBot } from '@/bot/screens/create/openCreatedBot';
import { LeaderRange } from '@/bot/screens/published/sections/LeaderRange';
import { ParamsList } from '@/component/row/ParamsList';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { coinName } from '@/market/pair/coinName';
import { useHasPrice } from '@/market/ticker/latestPrice';
import { useQuery } from '@/network/query/useQuery';
import { AvailableBalanceItem, SwapFromType } from '@/wallet/views/AvailableBalanceItem';
import { BonusCopyLink } from './BonusCopyLink';
import { CopyHeader } from './CopyHeader';
import { CopyRisk } from './CopyRisk';
import { CopySettings } from './CopySettings';
import { CopyUnavailable } from './CopyUnavailable';
import { LeaderSettings } from './LeaderSettings';
import { ownSettingsOpener } from './ownSettings';
import { useCopyChoice } from './useCopyChoice';
import { useCopyState } from './useCopyState';

/**
 * Form to copy a published bot of another user, the "leader", with the amount and the settings that can be changed. A lead trader's
 * bot consists of several strategies, and its copies repeat each one that the trader starts.
 */
export const CopyForm = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  const num = useNum();
  const { type, order, precision } = bot;
  const coin = coinName(bot.coin);
  // The bot is that of a lead trader.
  const isTraderCopy = listingOf(type)?.copySource === 'trader';
  const stopUnit = isTraderCopy ? 'amount' : 'percent';
  const grid = isTraderCopy ? undefined : order.exchangeGridV4FuturesOrder;

  const isSignedIn = useIsLogin();
  const { quoteAvailable, isLoading } = useBotBalance(isSignedIn, order.base, bot.coin);
  const available = isSignedIn && !isLoading ? quoteAvailable : undefined;
  // Spot pair to top up the balance. It buys the bot's coin with dollars. If the bot uses dollars, it sells the traded coin, such
  // as "ETH" for "ETH.PERP".
  const otherCoin = bot.coin === 'USDT' ? order.base.split('.')[0] : bot.coin;
  const dollarPair = useSymbolInfo(`${otherCoin}/USDT`);

  const state = useCopyState(bot);
  const canCopy = state === 'open';
  // Loads the current price. `startCopy` compares the leader's stops with it.
  useHasPrice(order);
  const {
    data: leaderStrategies,
    isLoading: areStrategiesLoading,
    refetch,
  } = useQuery({
    ...runningStrategies(bot),
    enabled: isTraderCopy && canCopy,
  });

  const { choice, change } = useCopyChoice(bot, leaderStrategies);
  const { amount, onceAmount } = choice;
  /** Each strategy of the trader gets the same amount. */
  const hasFixedAmount = onceAmount !== undefined;
  const { data: serverLimits } = useQuery({
    ...copyLimits(bot, hasFixedAmount),
    enabled: isSignedIn && canCopy,
  });

  const [isSubmitted, setSubmitted] = useState(false);
  const martingaleLeverage = order.exchangeMTGFuturesOrder ? Number(botData(order).leverage) : 0;
  // The exchange limits the value of positions, and so the investment of futures martingales, which open one position each. For
  // other bots, `copyLimits` contains the maximum, if there is one.
  const maxPositionInvestment = useMaxInvestment({
    // An empty text sends no request.
    symbol: martingaleLeverage > 0 ? order.symbol : '',
    leverage: martingaleLeverage,
    // Value of the position that each unit of the investment opens.
    perUnit: martingaleLeverage,
    precision,
  });
  const limits = {
    min: serverLimits?.minAmount,
    max: serverLimits?.maxAmount ?? maxPositionInvestment,
    coin,
    precision,
  };
  /** Error of the fixed amount for each strategy of a trader, if there is one. It can't exceed the whole investment. */
  const fixedAmountProblem = (selection: CopyChoice, submission: { isSubmitted: boolean }) => {
    if (selection.onceAmount === undefined) return undefined;
    return investProblem(selection.onceAmount, { ...limits, max: selection.amount, ...submission });
  };

  const copy = async () => {
    const page = currentForm();
    setSubmitted(true);
    if (isTraderCopy && !leaderStrategies) void refetch();
    const outcome = await startCopy(bot, choice, {
      available,
      setStopLoss: ownSettingsOpener(bot, { amount, opensStopLoss: true }),
      problemOf: (selection) =>
        investProblem(selection.amount, { ...limits, available: selection.available, isSubmitted: true }) ??
        fixedAmountProblem(selection, { isSubmitted: true }) ??
        (isTraderCopy && !leaderStrategies ? st('copy_running_unknown') : undefined) ??
        copyStopProblem('takeProfit', selection, stopUnit) ??
        copyStopProblem('stopLoss', selection, stopUnit) ??
        leaderStopProblem(order, selection.price),
      // `undefined` opens the list of running bots instead of a single one.
      onCreated: () => void openCreatedBot(undefined, page),
    });
    // The response was lost: a second tap in this form could start another copy.
    if (outcome.status === 'unknown') page.leave();
  };

  // For sold-out bots, `state` is still "open": `CopyUnavailable` then shows that no product is left.
  if (!canCopy || serverLimits?.isSoldOut) return <CopyUnavailable bot={bot} copyState={state} />;
  return (
    <FormFrame
      button={
        // A plan takes the amount again and again.
        isPositive(amount) && !isRecurringPurchase(bot)
          ? st('copy_button_amount', { amount: num(amount, { precision, coin }) })
          : st('copy_button')
      }
      onPress={copy}
      isWaiting={areStrategiesLoading}
    >
      <CopyHeader bot={bot} />
      <IsBalanceLoadingContext value={isSignedIn && isLoading}>
        <InvestField
          value={amount}
          onChange={(text) => change({ amount: text })}
          label={isRecurringPurchase(bot) ? st('recurring_each') : undefined}
          coin={coin}
          precision={precision}
          available={available}
          // `NaN` reserves the space while loading.
          min={serverLimits?.minAmount ?? (isSignedIn ? Number.NaN : undefined)}
          max={limits.max}
          balanceRow={
            dollarPair &&
            isSignedIn && (
              <AvailableBalanceItem
                symbol={dollarPair}
                // For analytics only: all copied bots are reported under this name.
                from={SwapFromType.grid_v4}
                available={available}
                quoteDisplay={coin}
              />
            )
          }
          problem={investProblem(amount, { ...limits, available, isSubmitted })}
        />
      </IsBalanceLoadingContext>
      {isRecurringPurchase(bot) && <ParamsList data={copiedPurchases(bot, amount)} />}
      {grid && <BonusCopyLink bot={bot} minAmount={serverLimits?.minAmount} />}
      {grid && isSignedIn && <CopyRisk bot={bot} grid={grid} amount={amount} />}
      <CopySettings
        bot={bot}
        choice={choice}
        onChange={change}
        coin={coin}
        leaderStrategies={leaderStrategies}
        fixedAmountProblem={fixedAmountProblem(choice, { isSubmitted })}
      />
      <LeaderRange bot={bot} />
      <LeaderSettings bot={bot} amount={amount} isCopying />
    </FormFrame>
  );
};
