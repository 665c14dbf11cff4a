import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { LeaderTransfer } from '@/bot/card/BotPresentation';
import { coinName } from '@/bot/card/figureTexts';
import { publishedOrder } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useQuery } from '@/network/query/useQuery';

const words = {
  in: { title: 'bot_card_leader_added', moved: 'copy_bot_trade_tip_leader_add_invest' },
  out: { title: 'bot_card_leader_took_out', moved: 'copy_bot_trade_tip_leader_reduce_invest' },
} as const;

/** Title and rows about a transfer by the leader, in the quote coin of the leader's bot. */
export const useLeaderTransfer = (
  { copyFrom: id = '', orderType: type }: ExchangeOrder,
  direction: 'in' | 'out',
  move?: LeaderTransfer,
) => {
  const st = useStr();
  const num = useNum();
  const { data: leader } = useQuery({ ...publishedOrder({ id, type }), enabled: move !== undefined });
  if (!move) return undefined;
  const { title, moved } = words[direction];
  const shown = (amount: string) => amount && num(amount, leader && { coin: coinName(leader.quote) });
  return {
    title: st(title),
    rows: [
      { title: st(moved), value: shown(move.amount) },
      { title: st('copy_bot_trade_lead_total_investment'), value: shown(move.total) },
    ],
  };
};
