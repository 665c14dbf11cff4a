import { useIsLogin } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { copiedPurchases, isRecurringPurchase } from '@/bot/copy/copiedPlan';
import { runningStrategies } from '@/bot/copy/runningStrategies';
import { isPositive } from '@/bot/isPositive';
import { listingOf } from '@/bot/list/listings';
import { useBotBalance } from '@/bot/orderSize/useBotBalance';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { InvestField, IsBalanceLoadingContext } from '@/bot/screens/create/components/InvestField';
import { LeaderRange } from '@/bot/screens/published/sections/LeaderRange';
import { ParamsList } from '@/component/row/ParamsList';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { coinName } from '@/market/pair/coinName';
import { useQuery } from '@/network/query/useQuery';
import { AvailableBalanceItem, SwapFromType } from '@/wallet/views/AvailableBalanceItem';
import { BonusCopyLink } from './BonusCopyLink';
import { CopyHeader } from './CopyHeader';
import { CopyRisk } from './CopyRisk';
import { CopySettings } from './CopySettings';
import { CopyUnavailable } from './CopyUnavailable';
import { LeaderSettings } from './LeaderSettings';
import { useCopyChoice } from './useCopyChoice';
import { useCopyState } from './useCopyState';
import { useCopySubmission } from './useCopySubmission';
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
  const isTraderCopy = listingOf(type)?.copySource === 'trader';
  const futuresGrid = isTraderCopy ? undefined : order.exchangeGridV4FuturesOrder;

  const isSignedIn = useIsLogin();
  const { quoteAvailable, isLoading } = useBotBalance(isSignedIn, order.base, bot.coin);
  const available = isSignedIn && !isLoading ? quoteAvailable : undefined;
  const topUpPair = useSymbolInfo(topUpPairOf(bot));

  const state = useCopyState(bot);
  const canCopy = state === 'open';
  const {
    data: leaderStrategies,
    isLoading: areStrategiesLoading,
    refetch: reloadStrategies,
  } = useQuery({
    ...runningStrategies(bot),
    enabled: isTraderCopy && canCopy,
  });

  const { choice, change } = useCopyChoice(bot, leaderStrategies);
  const { amount } = choice;
  const { min, max, isSoldOut } = useInvestmentLimits(bot, {
    // `onceAmount`: the user invests the same amount in each strategy of the trader.
    hasFixedAmount: choice.onceAmount !== undefined,
    isActive: isSignedIn && canCopy,
  });
  const { copy, amountProblem, onceAmountProblem } = useCopySubmission(bot, choice, {
    available,
    min,
    max,
    areStrategiesMissing: isTraderCopy && !leaderStrategies,
    reloadStrategies,
  });

  // For sold-out bots, `state` is still "open": `CopyUnavailable` then shows that no product is left.
  if (!canCopy || isSoldOut) return <CopyUnavailable bot={bot} copyState={state} />;
  return (
    <FormFrame
      button={
        // Recurring purchases spend the amount several times, so the button doesn't name it.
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
          problem={amountProblem}
        />
      </IsBalanceLoadingContext>
      {isRecurringPurchase(bot) && <ParamsList data={copiedPurchases(bot, amount)} />}
      {futuresGrid && <BonusCopyLink bot={bot} minAmount={min} />}
      {futuresGrid && isSignedIn && <CopyRisk bot={bot} grid={futuresGrid} amount={amount} />}
      <CopySettings
        bot={bot}
        choice={choice}
        onChange={change}
        coin={coin}
        leaderStrategies={leaderStrategies}
        fixedAmountProblem={onceAmountProblem}
      />
      <LeaderRange bot={bot} />
      <LeaderSettings bot={bot} amount={amount} startsAs="copy" />
    </FormFrame>
  );
};
