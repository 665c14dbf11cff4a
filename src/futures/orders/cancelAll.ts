import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { toast } from '@/component/toast/toast';

export const allOrdersLockKey = 'futures/openOrder/all';

/** Cancels all listed orders in separate requests, and shows how many were cancelled. */
export const cancelAll = (cancels: readonly (() => Promise<ChangeOutcome>)[]) =>
  change({
    lockKey: allOrdersLockKey,
    kind: 'futures.cancelAll',
    choice: cancels.length,
    precondition: noPrecondition('cancels the listed orders only'),
    steps: async (count, { askUser }) => {
      await askUser(
        AlertOb({
          title: $st('cancel_order_by_part', { count }),
          content: $st('cancel_order_by_part_desc'),
          cancelText: $st('cancel_order_by_part_keep'),
          okText: $st('cancel_order_by_part_yes'),
        }),
      );
      const ends = await Promise.all(cancels.map((cancel) => cancel()));
      const done = ends.filter(({ end }) => end === 'accepted').length;
      const left = count - done;
      toast(
        [
          done > 0 && $st('cancel_order_by_part_done', { count: done }),
          left > 0 && $st('cancel_order_by_part_left', { count: left }),
        ]
          .filter(Boolean)
          .join('\n'),
        left ? 6000 : undefined,
      );
    },
  });
