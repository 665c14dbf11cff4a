/*
 * Lists the movements of a bot's money as rows with a kind, a time and an amount. The bot's ID
 * selects the records and its state decides whether they keep updating. The hook's result is
 * split: the records become rows, and the rest goes to the paged list along with a text for the
 * empty case.
 */
import { Text, View } from 'react-native';
import type { PlainMessageId } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PagedRows } from '@/component/list/PagedRows';
import type { DualTrade } from '@/earn/dual/bot/autoRequests';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { useRecord } from '@/earn/dual/bot/rounds';
import { DCAutoStrategyState } from '@/earn/dual/bot/stateFields';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useHideBalance } from '@/earn/views/useHideBalance';

/** `close` returns the money at the end of a round, `redeem` earlier, and `revoke` if it wasn't invested. */
const kinds: Readonly<Record<Exclude<DualTrade['type'], 'unknown'>, PlainMessageId>> = {
  open: 'dual_bot_cash_open',
  close: 'dual_bot_cash_close',
  revoke: 'dual_bot_cash_revoke',
  redeem: 'dual_bot_cash_redeem',
  transfer_in: 'dual_bot_cash_in',
  transfer_out: 'dual_bot_cash_out',
};

/** All movements of a bot's money, newest first. */
export const CashRecords = ({ bot: { hm_order_id, strategy_state } }: { bot: DualAutoBotOrder }) => {
  const { st, date, amountText } = useDualTexts();
  const style = useStyle(styles);
  // Masking replaces the amount together with its coin, while the kind and time of a row stay
  // readable.
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  // Polls for new records until the bot is closed.
  const { records, ...list } = useRecord(hm_order_id, strategy_state !== DCAutoStrategyState.closed);
  // The type `unknown` has to be caught before the lookup, because `kinds` deliberately has no
  // entry for it. Such a row shows "--" but keeps its time and amount, so the movement isn't lost
  // from the list.
  return (
    <PagedRows rows={records} list={list} emptyState={st('dual_bot_rounds_none')}>
      {({ type, coin, amount, time }) => (
        <View key={`${type} ${time}`} style={style.row}>
          <View style={style.words}>
            <Text style={style.text}>{type === 'unknown' ? '--' : st(kinds[type])}</Text>
            <Text style={style.time}>{date(time)}</Text>
          </View>
          <Text style={style.amount}>{isHidden ? HIDDEN_TEXT : amountText(amount, coin)}</Text>
        </View>
      )}
    </PagedRows>
  );
};

/**
 * The words take the free width, and a long amount can shrink and wrap at the right edge.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingVertical: 8 },
  words: { flex: 1, gap: 2 },
  text: { ...font.body, color: t.accent },
  time: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  amount: {
    flexShrink: 1,
    textAlign: 'right',
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
