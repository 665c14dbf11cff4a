/*
 * Asks for confirmation and then sends the cancellation that fits the kind of change. Both kinds
 * of request report through the same callback.
 */
import { $st } from '@/base/texts/translate';
import { cancelPause } from '@/bot/change/pause/pauseFuturesGrid';
import { cancelTriggers } from '@/bot/change/position/triggers';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';

/**
 * The keys double as the type of `pendingChange`. A new kind needs its text here and its own
 * branch below, where everything except "pause" goes to `cancelTriggers`.
 */
const contents = {
  in: 'running_cancel_addition',
  out: 'running_cancel_reduction',
  pause: 'running_cancel_pause',
} as const;

/** Cancels a pending addition ("in"), reduction ("out") or pause after a confirmation. */
export const cancelPendingChange = (order: ExchangeOrder, pendingChange: keyof typeof contents) =>
  AlertOb({
    title: $st('bot.grid.futures.add.position.trigger.cancel.trigger'),
    content: $st(contents[pendingChange]),
    okText: $st('trade_enter'),
    cancelText: $st('cancel_order_keep'),
  }).subscribe((isConfirmed) => {
    // Keeping the order emits false, and then nothing is sent.
    if (!isConfirmed) return;
    const reportCancellation = reportOutcome($st('running_cancel_done'));
    if (pendingChange === 'pause') void cancelPause(order, reportCancellation);
    else void cancelTriggers(order, pendingChange, reportCancellation);
  });
