import { useState } from 'react';
import { useIsLogin } from '@/account/state/accountHooks';
import { currentForm } from '@/base/route/currentForm';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { copiedPurchases, isRecurringPurchase } from '@/bot/copy/copiedPlan';
import type { CopyChoice } from '@/bot/copy/copyRequest';
import { copyStopProblem } from '@/bot/copy/copyStopProblem';
import { leaderStopProblem } from '@/bot/copy/leaderStopProblem';
import { runningStrategies } from '@/bot/copy/runningStrategies';
import { startCopy } from '@/bot/copy/startCopy';
import { isPositive } from '@/bot/isPositive';
import { listingOf } from '@/bot/list/listings';
import { useBotBalance } from '@/bot/orderSize/useBotBalance';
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
import { useInvestmentLimits } from './useInvestmentLimits';

/** Pair in which users can convert another coin to that of the bot, if their balance is too low. */
const topUpPairOf = ({ coin, order }: PublishedBot) => {
  if (coin !== 'USDT') return `${coin}/USDT`;
  // For a bot that invests dollars, they can sell its traded coin, such as "ETH" for "ETH.PERP".
  const [tradedCoin] = order.base.split('.');
  return `${tradedCoin}/USDT`;
};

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
  const topUpPair = useSymbolInfo(topUpPairOf(bot));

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
  /** Each strategy of the trader gets the same amount, `onceAmount`, which is a part of `amount`. */
  const hasFixedAmount = onceAmount !== undefined;
  const { min, max, isSoldOut } = useInvestmentLimits(bot, {
    hasFixedAmount,
    isActive: isSignedIn && canCopy,
  });
  const limits = { min, max, coin, precision };
  const [isSubmitted, setSubmitted] = useState(false);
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
  if (!canCopy || isSoldOut) return <CopyUnavailable bot={bot} copyState={state} />;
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
          min={min ?? (isSignedIn ? Number.NaN : undefined)}
          max={max}
          balanceRow={
            topUpPair &&
            isSignedIn && (
              <AvailableBalanceItem
                symbol={topUpPair}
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
      {grid && <BonusCopyLink bot={bot} minAmount={min} />}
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
