import { firstValueFrom } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { basisNotDeclared } from '@/change/basis';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import { customAssets } from '@/futures/account/futuresAccount';
import { refetchAccount, sizeUnknown } from '@/futures/account/livePosition';
import type { Exit } from '@/futures/exits/exit';
import { exitsAgain, setByHand } from '@/futures/exits/setByHand';
import { openedBy } from '@/futures/open/byHand/orderFigures';
import { queryPrice } from '@/futures/pair/queryPrice';
import { askHeld } from '@/order/submit/askHeld';
import { tellEdited } from '@/order/submit/editedOrder';
import { isSided, type Understood } from '@/order/terms';
import { checkStillWaiting } from './stillOpen';
import {
  type CreatedTrigger,
  sendCancel,
  sendTrigger,
  triggerLockKey,
  type TriggerRequest,
} from './triggerChanges';
import { checkTriggerForm, type TriggerForm, triggerRequestOf, type TriggerTerms } from './triggerForm';
import type { FutureTriggerOrder } from './triggerOrder';

/**
 * The exchange can't change a trigger order: a new one takes its place. The old one goes first, so that they never both
 * trade; its take-profit and stop-loss go with it, and are set again.
 */
export const editTriggerOrder = async (
  form: TriggerForm,
  known: TriggerTerms & {
    order: Understood<FutureTriggerOrder>;
    verify?: CreateOrderVerify;
    /** The old order is gone. What the exchange asks about the new one must not be covered. */
    onCancelled?: () => void;
  },
  tell: (end: ChangeOutcome<CreatedTrigger>) => void = tellEdited(known.order.trigger_id, known.symbolInfo),
): Promise<ChangeOutcome<CreatedTrigger>> => {
  const { order, guards } = known;
  let again: Exit[] = [];
  /** A missing stop-loss is told alone: "changed" beside it would read as if all were well. */
  const finish = async (ended: Extract<ChangeOutcome<CreatedTrigger>, { end: 'accepted' }>) => {
    const { trigger_id: triggerId } = ended.reply;
    const positionSide = guards.find(isSided)?.position_side ?? 'BOTH';
    const ends = await setByHand({ symbol: order.symbol, positionSide, triggerId }, again);
    if (ends.every(({ end }) => end === 'accepted')) tell(ended);
  };
  const end = await change<TriggerRequest, CreatedTrigger>({
    lockKey: triggerLockKey(order.trigger_id),
    what: 'futures.editTrigger',
    choice: triggerRequestOf(form, known),
    basis: basisNotDeclared,
    steps: async (request, tools) => {
      const error = checkTriggerForm(form, known);
      if (error) throw error;
      // What the price has passed since it was seen would trade at once, or wait for the way back.
      await tools.check(async () => {
        const currentPrice = await firstValueFrom(
          requireLivePrice(queryPrice(known.symbolInfo, form.priceType)),
        );
        if (triggerRequestOf(form, { ...known, currentPrice }).trigger_type !== request.trigger_type)
          throw new OutdatedError();
      });
      await checkStillWaiting([order]);
      if (guards.length) {
        await refetchAccount();
        const opened = (quantity = '0') =>
          openedBy(customAssets.read(), { symbol: known.symbolInfo, side: order.side, quantity });
        if (opened().isNaN()) throw sizeUnknown();
        again = exitsAgain(guards, opened(order.amount), opened(form.amount));
      }
      await sendCancel(order, tools);
      known.onCancelled?.();
      // The old one has gone: a new one that the server holds must not be lost.
      const { symbolInfo: pair, verify } = known;
      return sendTrigger(request, tools, {
        verify,
        askAgain: () => askHeld({ pair, ...request }),
        onSeenLate: (reply) => void finish({ end: 'accepted', reply }),
      });
    },
    tell: (ended) => (ended.end === 'accepted' ? undefined : tell(ended)),
  });
  if (end.end === 'accepted') await finish(end);
  return end;
};
