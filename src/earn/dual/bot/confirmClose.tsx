import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';

interface Props {
  /** End of the current investment in milliseconds, when the money is paid out. Undefined if there is none. */
  end: number | undefined;
  /** The leader of a copied bot can get a part of the payout. */
  mayPayLeader: boolean;
  onCancel: () => void;
  onConfirm: () => void;
}

const CloseConfirmation = ({ end, mayPayLeader, onCancel, onConfirm }: Props) => {
  const st = useStr();
  const { year_minute: date } = useDateFormatter();
  return (
    <SheetFrame
      title={st('dual_bot_end_title')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('dual_bot_end'), onPress: onConfirm },
      ]}
    >
      {[
        end && end > now() && st('dual_bot_end_text', { date: date(end) }),
        mayPayLeader && st('dual_bot_leave_share_unknown'),
      ]
        .filter(Boolean)
        .join(' ')}
    </SheetFrame>
  );
};
/** Asks for confirmation to close a bot, and shows when its money is paid out. */
export const confirmClose = (end: number | undefined, mayPayLeader: boolean): Observable<boolean> =>
  showQuestion<boolean>(
    presentInSheet(),
    ({ answerWith, close }) => (
      <CloseConfirmation
        end={end}
        mayPayLeader={mayPayLeader}
        onCancel={close}
        onConfirm={answerWith(true)}
      />
    ),
    {
      answerIfClosed: false,
      // A newer confirmation replaces an open one.
      kind: 'dualBotEnd',
    },
  );
