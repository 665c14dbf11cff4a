import { firstValueFrom } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { useFormKey } from '@/change/busy';
import { OutdatedError } from '@/change/checks';
import { requireLivePrice } from '@/change/requireLivePrice';
import type { ChangeTools } from '@/change/tools';
import { AlertOb } from '@/component/alert/AlertOb';
import { FormScope } from '@/component/form/FormScope';
import { ListLoadingOrError } from '@/component/loading/ListLoadingOrError';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { type Exit, isExitSet, noExits } from '@/futures/exits/exit';
import type { ExitTarget } from '@/futures/exits/exitOrders';
import { wouldTriggerNow } from '@/futures/exits/exitProblems';
import { exitPriceOf, limitToOpenPosition, toPriceExit } from '@/futures/exits/exitValues';
import { isCloseToLiquidation } from '@/futures/exits/liquidationChecks';
import type { PositionToExit } from '@/futures/exits/PositionToExit';
import { exitsLockKey, replaceManualExits } from '@/futures/exits/replaceManualExits';
import { useFuturesTPSLConfig } from '@/futures/exits/tpslConfig';
import { refetchTradeTerms } from '@/futures/open/useFutureTradeParams';
import { refreshTriggers } from '@/futures/orders/liveTriggers';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { wasOrderGone } from '@/order/submit/orderGoneError';
import { cancelExit } from './cancelExit';
import { ExitForm, type SendResult } from './ExitForm';
import { ManualExitOptions } from './ManualExitOptions';
import { UnknownPosition } from './UnknownPosition';

/** Throws if the price has reached an exit during the confirmation: the exit would close the position at once. */
const checkUnreached = async (exits: readonly Exit[], positionToExit: PositionToExit) => {
  const { symbol, isLong } = positionToExit;
  const isReached = async (exit: Exit) => {
    const price = await firstValueFrom(requireLivePrice(queryPrice(symbol, exit.watched)));
    return wouldTriggerNow(exit.mode, isLong, exitPriceOf(exit, positionToExit), price);
  };
  if ((await Promise.all(exits.filter(isExitSet).map(isReached))).includes(true)) throw new OutdatedError();
};

interface ManualExitsProps {
  target: ExitTarget;
  /**
   * Position that the exits close. Undefined if its side or entry price is unknown. The form can't be shown then: a stop-loss for a
   * long position, for example, would close a short one immediately.
   */
  positionToExit?: PositionToExit;
  /** Requests the missing data of `positionToExit` again. */
  onRetry: () => void;
  /** Undefined while unknown: none can be added then. An item is undefined if that exit isn't set. */
  existingExits?: readonly (Exit | undefined)[];
  /** Fetches the current quantity that the exits can close. */
  fetchQuantity: () => Promise<SafeDecimal>;
  onDone: () => void;
}

/**
 * Form to set, change and cancel the take-profit and stop-loss of a manual position, or of the position that an order will open.
 */
export const ManualExits = (props: ManualExitsProps) => {
  const { target, positionToExit, onRetry, existingExits, fetchQuantity, onDone } = props;
  const st = useStr();
  const warningOffset = useFuturesTPSLConfig(target.symbol)?.warningOffsetLimit;
  // The prices that the user prefers to watch: an exit is triggered by the last price or the mark price.
  const watchedPrices = {
    tp: useAppPreferences('tpPriceType'),
    sl: useAppPreferences('slPriceType'),
  };
  const lockKey = exitsLockKey(target.positionId ?? target.orderId ?? '');
  const formKey = useFormKey(lockKey);
  if (!existingExits)
    return (
      <SheetFrame title={st('exits_title')} onClose={onDone}>
        <ListLoadingOrError
          onRetry={() => {
            refreshTriggers();
            refetchTradeTerms(target.symbol);
          }}
        />
      </SheetFrame>
    );
  if (!positionToExit) return <UnknownPosition title={st('exits_title')} onRetry={onRetry} onDone={onDone} />;
  const send = async (exits: Exit[]): Promise<SendResult> => {
    const isNearLiquidation = exits.some((exit) => isCloseToLiquidation(exit, positionToExit, warningOffset));
    const confirmNearLiquidation = async ({ askUser }: Pick<ChangeTools, 'askUser'>) => {
      await askUser(
        AlertOb({
          title: st('futures_sl_liquid_price_warning_title'),
          content: st('futures_sl_liquid_price_warning_content'),
          cancelText: st('futures_sl_liquid_price_warning_cancel'),
          okText: st('futures_sl_liquid_price_warning_continue'),
        }),
      );
      // Exits of an order wait until its position is open.
      if (target.positionId) await checkUnreached(exits, positionToExit);
    };
    const outcome = await replaceManualExits(
      target,
      exits.filter(isExitSet).map((exit) => toPriceExit(exit, positionToExit)),
      {
        // Equal exits are displayed as one, whose `equalIds` are the ids of the others.
        displayedIds: existingExits.flatMap((exit) => (exit?.id ? [exit.id, ...(exit.equalIds ?? [])] : [])),
        openQuantity: fetchQuantity,
        confirm: isNearLiquidation ? confirmNearLiquidation : undefined,
      },
    );
    return {
      acceptedModes: outcome.status === 'accepted' ? outcome.reply : [],
      isGone: wasOrderGone(outcome),
    };
  };
  return (
    <FormScope version={formKey}>
      <ExitForm
        positionToExit={positionToExit}
        ExitOptions={ManualExitOptions}
        hasQuantity
        isToOpen={target.orderId !== undefined}
        initialExits={[
          { ...noExits[0], watched: watchedPrices.tp },
          { ...noExits[1], watched: watchedPrices.sl },
        ]}
        existingExits={existingExits.flatMap((exit) =>
          exit ? limitToOpenPosition(exit, positionToExit) : [],
        )}
        lockKey={lockKey}
        onSend={send}
        onCancel={({ id = '', equalIds }) =>
          void cancelExit({ trigger_id: id, equal_ids: equalIds, symbol: target.symbol })
        }
        onDone={onDone}
      />
    </FormScope>
  );
};
