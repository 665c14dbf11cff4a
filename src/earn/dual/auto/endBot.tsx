/*
 * Ends a bot in one `change`: a sheet asks the user first, and the close request goes out after
 * that answer. The bot's id and type travel as the `choice`, while the date in the sheet comes
 * from the record passed in.
 */
import { map, type Observable } from 'rxjs';
import { $st, useStr } from '@/base/texts/translate';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { change } from '@/component/change/change';
import { tellEnd } from '@/component/change/tellEnd';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { refreshDual } from '../refreshDual';
import { DCAutoApi } from './autoRequests';
import { botInWork, checkOrderCloseable } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';

interface Props {
  /** Of the investment that runs. */
  end: number | undefined;
  onNo: () => void;
  onYes: () => void;
}

/**
 * An `end` that is undefined or 0 selects the text without a date, so `date` gets real times only.
 */
const Confirm = ({ end, onNo, onYes }: Props) => {
  const st = useStr();
  const { year_minute: date } = useDateFormatter();
  return (
    <SheetFrame
      title={st('dual_bot_end_title')}
      actions={[
        { text: st('button_cancel'), onPress: onNo },
        { text: st('dual_bot_end'), onPress: onYes },
      ]}
    >
      {end ? st('dual_bot_end_text', { date: date(end) }) : st('dual_bot_end_text_soon')}
    </SheetFrame>
  );
};
/**
 * Cancelling goes through `leave`, so it gives the `ifLeft` value, false, and just the second
 * button answers true.
 */
const confirm = (end: number | undefined): Observable<boolean> =>
  ask<boolean>(
    inSheet([260]),
    ({ answer, leave }) => <Confirm end={end} onNo={leave} onYes={answer(true)} />,
    { ifLeft: false, kind: 'dualBotEnd' },
  );

/** Lets a bot make no further investment, once its user has seen when the money comes back. */
export const endBot = ({ hm_order_id, hm_order_type, current_invest }: DualAutoBotOrder) =>
  change({
    thing: botInWork(hm_order_id),
    what: 'end',
    choice: { hm_order_id, hm_order_type },
    // The second callback looks for the effect of a request in the bot's record. A bot that can
    // still be closed gives undefined, as nothing shows that the request arrived; otherwise the
    // record itself is the proof.
    steps: async (choice, tools) => {
      await tools.ask(confirm(current_invest?.expire_time));
      return tools.send<unknown>(
        (once) => DCAutoApi.close(choice.hm_order_id, choice.hm_order_type, once),
        () =>
          DCAutoApi.order(choice.hm_order_id).pipe(
            map((bot) => (checkOrderCloseable(bot) ? undefined : bot)),
          ),
      );
    },
    // The refresh comes first and doesn't depend on how the change ended.
    tell: (end) => {
      refreshDual();
      tellEnd($st('dual_bot_ending'))(end);
    },
  });
