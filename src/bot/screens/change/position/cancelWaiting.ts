import { $st } from '@/base/texts/translate';
import { themeSlice } from '@/base/theme/themeSlice';
import { cancelTriggers } from '@/bot/change/position/triggers';
import { AlertOb } from '@/component/alert/Alert';
import { tellEnd } from '@/component/change/tellEnd';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

/** Calls off what waits for a price, after a yes: an addition ("in") or a reduction ("out"). */
export const cancelWaiting = (order: ExchangeOrder, direction: 'in' | 'out') =>
  AlertOb({
    theme: themeSlice.read(),
    title: $st('bot.grid.futures.add.position.trigger.cancel.trigger'),
    content: $st(direction === 'in' ? 'running_cancel_addition' : 'running_cancel_reduction'),
    cancelText: $st('button_cancel'),
    okText: $st('trade_enter'),
  }).subscribe((isConfirmed) => {
    if (isConfirmed) void cancelTriggers(order, direction, tellEnd($st('running_cancel_done')));
  });
