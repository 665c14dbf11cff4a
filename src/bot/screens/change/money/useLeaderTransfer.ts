import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { LeaderTransfer } from '@/bot/card/BotPresentation';
import { publishedOrder } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { coinName } from '@/market/pair/coinName';
import { useQuery } from '@/network/query/useQuery';

const textsByDirection = {
  in: { title: 'bot_card_leader_added', amountTitle: 'copy_bot_trade_tip_leader_add_invest' },
  out: { title: 'bot_card_leader_took_out', amountTitle: 'copy_bot_trade_tip_leader_reduce_invest' },
} as const;

/**
 * For the sheet that adds money to a copied bot or withdraws it. If the leader, whose bot the user copies, has just done the same
 * (`transfer`), the sheet shows the leader's amount and total investment, in the quote coin of the leader's bot.
 */
export const useLeaderTransfer = (
  { copyFrom: id = '', orderType: type }: ExchangeOrder,
  direction: 'in' | 'out',
  transfer?: LeaderTransfer,
) => {
  const st = useStr();
  const num = useNum();
  const { data: leader } = useQuery({ ...publishedOrder({ id, type }), enabled: transfer !== undefined });
  if (!transfer) return undefined;
  const { title, amountTitle } = textsByDirection[direction];
  const amountText = (amount: string) => amount && num(amount, leader && { coin: coinName(leader.quote) });
  return {
    title: st(title),
    rows: [
      { title: st(amountTitle), value: amountText(transfer.amount) },
      { title: st('copy_bot_trade_lead_total_investment'), value: amountText(transfer.total) },
    ],
  };
};
