/*
 * Cancels a list of orders after one confirmation and sums up the result in a single toast. The
 * caller supplies a function for each order, and this code only runs them and counts their
 * outcomes.
 */
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { toast } from '@/component/toast/toast';

export const allOrdersLockKey = 'futures/openOrder/all';

/**
 * Asks for confirmation with the text `content`, calls all functions in `cancels`, one per order, and shows how many orders
 * were cancelled.
 */
export const cancelAll = (cancels: readonly (() => Promise<ChangeOutcome>)[], content: string) =>
  change({
    lockKey: allOrdersLockKey,
    kind: 'futures.cancelAll',
    choice: cancels.length,
    precondition: noPrecondition('cancels the listed orders only'),
    // `count` is the number of functions in `cancels`. If `askUser` rejects, none of them is
    // called.
    steps: async (count, { askUser }) => {
      await askUser(
        AlertOb({
          title: $st('cancel_order_by_part', { count }),
          content,
          cancelText: $st('cancel_order_by_part_keep'),
          okText: $st('cancel_order_by_part_yes'),
        }),
      );
      // All cancellations start at once, without waiting for each other.
      const outcomes = await Promise.all(cancels.map((cancel) => cancel()));
      const cancelledCount = outcomes.filter(({ status }) => status === 'accepted').length;
      // Every status other than `accepted` counts as remaining. With 5 orders and 3 accepted, the
      // toast has two lines, for 3 and for 2.
      const remainingCount = count - cancelledCount;
      toast(
        [
          cancelledCount > 0 && $st('cancel_order_by_part_done', { count: cancelledCount }),
          remainingCount > 0 && $st('cancel_order_by_part_left', { count: remainingCount }),
        ]
          .filter(Boolean)
          .join('\n'),
        remainingCount ? 6000 : undefined,
      );
    },
  });
