import { useState } from 'react';
import { Text } from 'react-native';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { partExitsOf, wholeExitsOf } from '@/futures/exits/displayedExits';
import { noExits } from '@/futures/exits/exit';
import { limitToOpenPosition, convertPartAmountToPrice } from '@/futures/exits/exitValues';
import { useOneClickPositionToExit } from '@/futures/exits/oneClickPositionToExit';
import { reportExitsOutcome } from '@/futures/exits/reportMissingExits';
import { setOneClickExits } from '@/futures/exits/setOneClickExits';
import { removePartExit, setPartExit } from '@/futures/exits/setPartExit';
import { isNotFullFilledOrder, isPartClosed } from '@/futures/oneClick/figures';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { refreshActiveOrders } from '@/futures/oneClick/orderLists';
import { ProfitShareNote } from '@/futures/screens/components/ProfitShareNote';
import { useRecommendedSlippage } from '@/futures/screens/components/SlippageRow';
import { type OneClickFormProps, openOneClickSheet } from '@/futures/screens/oneClick/oneClickSheet';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { confirmExitRemoval, confirmRemovalsAndSave } from './cancelExit';
import { ExitForm } from './ExitForm';
import { OneClickExitOptions, useDefaultSlippage } from './OneClickExitOptions';
import { UnknownPosition } from './UnknownPosition';

// Sheets for the exits (take-profits and stop-losses) of open one-click positions. For positions that aren't open yet, see
// `openExitsOfOpening`.
//
// While a form is open, another device can change the exits. So each change gets the position with the exits that the user has
// seen: if the server's differ, nothing is sent. The rest of the position is the latest one: after a lost response, a smaller size
// shows that an exit was triggered.

/**
 * Explains the profits in the form. After a partial close, the service compares exits with the profit since the opening, including
 * that of the closed part.
 */
const ProfitNotes = ({ order }: { order: OneClickOrder }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <>
      <ProfitShareNote order={order} />
      {isPartClosed(order) && <Text style={style.note}>{st('exits_with_closed_parts')}</Text>}
    </>
  );
};

/** Form for the take-profit and the stop-loss of the whole position. For those of parts, see `PartExits`. */
const OneClickExits = ({ order: latestOrder, onDone }: OneClickFormProps) => {
  const st = useStr();
  const [seenExits] = useState(latestOrder.exits);
  const order = { ...latestOrder, exits: seenExits };
  // Undefined if the server's record of an exit is unclear.
  const existingExits = wholeExitsOf(order);
  const recommendedSlippage = useRecommendedSlippage(order, order.side);
  const positionToExit = { ...useOneClickPositionToExit(order), recommendedSlippage };
  const initialExits = useDefaultSlippage(existingExits ?? noExits, recommendedSlippage);
  if (!existingExits)
    return <UnknownPosition title={st('exits_title')} onRetry={refreshActiveOrders} onDone={onDone} />;
  return (
    <ExitForm
      positionToExit={positionToExit}
      note={<ProfitNotes order={order} />}
      ExitOptions={OneClickExitOptions}
      initialExits={initialExits}
      lockKey={oneClickLockKey(order.hm_order_id)}
      onSend={async (exits) => {
        // Another client may have limited these exits to a part, too. The service reads amounts as profits of the whole position.
        const exitsToSend = exits.map((exit) => convertPartAmountToPrice(exit, positionToExit));
        let isAccepted = false;
        const send = async () => {
          const { status } = await setOneClickExits(
            order,
            exitsToSend,
            reportExitsOutcome(exitsToSend, existingExits, order.hm_order_id, st('exits_done')),
          );
          isAccepted = status === 'accepted';
        };
        await confirmRemovalsAndSave(exits, send);
        return { acceptedModes: isAccepted ? exits.map(({ mode }) => mode) : [] };
      }}
      onDone={onDone}
    />
  );
};

/** Changes the exits of an open one-click position. While it is still being opened, they can't be changed. */
export const openExitsOfPosition = (order: OneClickOrder) =>
  isNotFullFilledOrder(order)
    ? toast($st('sf_order_limit_partial_tpsl_disable_set'))
    : openOneClickSheet(order, OneClickExits);

/** Returns the latest position with the partial exits that the user has seen. Those that were added since can be edited, too. */
const withSeenPartExits = (
  latestOrder: OneClickOrder,
  seenExits: OneClickOrder['partExits'] = [],
): OneClickOrder => {
  const seenIds = new Set(seenExits.map(({ id }) => id));
  const addedExits = (latestOrder.partExits ?? []).filter(({ id }) => !seenIds.has(id));
  return { ...latestOrder, partExits: [...seenExits, ...addedExits] };
};

/** Form for exits of parts. The fields are for new ones; existing ones are listed above, as there can be several. */
const PartExits = ({ order, onDone }: OneClickFormProps) => {
  const st = useStr();
  const [seenExits] = useState(order.partExits);
  const recommendedSlippage = useRecommendedSlippage(order, order.side);
  const positionToExit = { ...useOneClickPositionToExit(order), recommendedSlippage };
  return (
    <ExitForm
      title={st('one_click_parts')}
      positionToExit={positionToExit}
      note={<ProfitNotes order={order} />}
      ExitOptions={OneClickExitOptions}
      hasQuantity
      initialExits={useDefaultSlippage(noExits, recommendedSlippage)}
      existingExits={partExitsOf(order).map((exit) => limitToOpenPosition(exit, positionToExit))}
      lockKey={oneClickLockKey(order.hm_order_id)}
      onSend={async (exits) => {
        const outcomes: ChangeOutcome[] = [];
        const seenOrder = withSeenPartExits(order, seenExits);
        for (const exit of exits) {
          const report = reportExitsOutcome([exit], partExitsOf(order), order.hm_order_id, st('exits_done'));
          outcomes.push(await setPartExit(seenOrder, convertPartAmountToPrice(exit, positionToExit), report));
        }
        return {
          acceptedModes: exits.flatMap(({ mode }, i) => (outcomes[i]?.status === 'accepted' ? mode : [])),
        };
      }}
      onCancel={({ id = '' }) =>
        void confirmExitRemoval(() =>
          removePartExit(order, id, reportOrderOutcome(st('cancel_order_by_single_success'))),
        )
      }
      onDone={onDone}
    />
  );
};

/** Sets take-profits and stop-losses that each close a part of the position. */
export const openPartExits = (order: OneClickOrder) => openOneClickSheet(order, PartExits);

const styles = createStyles((t) => ({ note: { ...font.label, color: t.secondary } }));
