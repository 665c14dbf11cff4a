import { navigate } from '@/base/route/navigation';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { isolatedName } from '@/community/people/isolatedName';
import type { Pair, Strategy } from '@/community/strategies/strategy';
import { isSubscriptionActive, type Subscription } from '@/community/strategies/subscription';
import { AlertOb } from '@/component/alert/AlertOb';
import { toast } from '@/component/toast/toast';

/** Opens the form for a bot that trades a coin by the signals of a strategy. */
export const openSmartCopyForm = ({ id, takeProfit, stopLoss, isCompounding }: Strategy, pair: Pair) =>
  navigate('CreateBotDetails', {
    botType: 'smart_copy',
    initSymbol: pair,
    botParams: { strategy: { id, takeProfit, stopLoss, isCompounding } },
  });

/** Names the expert's share of the bot's profit. Empty if there is none. */
const profitShareText = ({ expert, share }: Strategy) =>
  share !== 0
    ? $st('strategy_share', {
        name: isolatedName(expert.name) || $st('community_somebody'),
        percent: $num(share, { style: 'percent', precision: 2 }),
      })
    : '';

/**
 * Asks for confirmation and, if the strategy trades several coins, for one of them, and then opens the form for the bot. Shows an
 * error instead if the subscription has expired since the page loaded it.
 */
export const startSmartCopy = (strategy: Strategy, subscription: Subscription) => {
  if (!isSubscriptionActive(subscription)) {
    toast($st('smart_copy_strategy_forbidden_1'));
    return;
  }
  const content = $st('smart_copy_order_second_confirm_content', {
    strategy_name: isolatedName(strategy.name),
  });
  AlertOb({
    title: $st('smart_copy_order_second_confirm'),
    content: [content, profitShareText(strategy)].filter(Boolean).join('\n\n'),
    okText: $st('button_confirm'),
  }).subscribe((isConfirmed) => {
    if (!isConfirmed) return;
    const [pair, ...otherPairs] = strategy.tradedPairs;
    if (pair && !otherPairs.length) openSmartCopyForm(strategy, pair);
    else navigate('StrategyChooseCoin', { strategyId: strategy.id });
  });
};
