/*
 * Turns the profits of a holding into two entries for display, first the unrealized and then the
 * realized one. Each has a title, an explanation, the raw amount and its formatted text.
 */
import { useStr } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useWalletFormatters } from '@/onchain/amounts';
import type { Holding } from '@/onchain/records/traders';

type Profits = Pick<Holding, 'unrealized_profit' | 'realized_profit' | 'cost'>;
type FormatProfit = (usd: string) => string;

/** Unrealized and realized profit of a wallet with a token. `change` is the unrealized profit in percent of the cost. */
export const useTokenProfits = (holding: Profits, formatProfit: FormatProfit) => {
  const st = useStr();
  const { percent } = useWalletFormatters();
  const { unrealized_profit, realized_profit, cost } = holding;
  // An unrealized profit of 50 at a cost of 200 gives 25 percent. If the result isn't finite, the
  // entry has no `change` key at all.
  const change = new SafeDecimal(unrealized_profit).div(cost).times(100);
  return [
    {
      title: st('onchain_token_unrealized'),
      tip: st('onchain_token_unrealized_tip'),
      usd: unrealized_profit,
      text: formatProfit(unrealized_profit),
      ...(change.isFinite() && { change: percent(change) }),
    },
    {
      title: st('onchain_token_realized'),
      tip: st('onchain_token_realized_tip'),
      usd: realized_profit,
      text: formatProfit(realized_profit),
    },
  ];
};
