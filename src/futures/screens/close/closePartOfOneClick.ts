import { createFollowUp } from '@/change/recovery/followUps';
import { runFollowUp } from '@/change/recovery/runFollowUp';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { closeOneClickPart } from '@/futures/close/closeOneClick';
import { partExitsOf } from '@/futures/exits/displayedExits';
import { partExitsFollowUp } from '@/futures/exits/partExitsFollowUp';
import { openQuantityOf } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import type { SafeDecimal } from '@/network/number/SafeDecimal';
import { reportPartClosed } from './reportOneClickClose';

type Options = Parameters<typeof closeOneClickPart>[3] & {
  /** Also removes the exits with a fixed quantity, which could close too much of the rest. */
  removesPartExits: boolean;
  /** Displayed name of the pair. */
  pairName: string;
};

/** Closes a part of a one-click position. `quantity` is in units of the traded pair. */
export const closePartOfOneClick = async (
  order: OneClickOrder,
  quantity: SafeDecimal,
  { removesPartExits, pairName, ...closing }: Options,
): Promise<ChangeOutcome> => {
  const report = (outcome: ChangeOutcome) => void reportPartClosed(order, quantity, outcome);
  if (!removesPartExits) return closeOneClickPart(order, quantity, report, closing);
  // Removes the exits. It is stored with the request: if the response is lost, or the app is closed before, the app later asks the
  // user whether to remove them.
  const followUp = createFollowUp(partExitsFollowUp, {
    positionId: order.hm_order_id,
    exitIds: partExitsOf(order).flatMap(({ id }) => id ?? []),
    pair: pairName,
    openQuantity: openQuantityOf(order).abs().toFixed(),
  });
  const outcome = await closeOneClickPart(order, quantity, report, { ...closing, followUp });
  if (outcome.status === 'accepted') await runFollowUp(followUp);
  return outcome;
};
