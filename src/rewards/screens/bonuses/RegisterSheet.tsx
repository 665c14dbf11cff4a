import { useState } from 'react';
import { Text } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import type { ButtonAction } from '@/component/button/ButtonRow';
import { useServerTime } from '@/component/hooks/timing';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { second } from '@/network/clock/spans';
import { DateUtils } from '@/network/date/DateUtils';
import { useQuery } from '@/network/query/useQuery';
import { bonusButtons } from '@/rewards/bonuses/bonusButtons';
import { isBonusExpired } from '@/rewards/bonuses/bonuses';
import {
  bonusTask,
  bonusTaskRegister,
  type BonusTaskRegisterResult,
  taskLockKey,
} from '@/rewards/bonuses/tasks';
import { BonusRegisterFailedReason, BonusStatus } from '@/rewards/bonuses/terms';
import {
  getBonusClaimSuccessTipsConfig as textsAfterRegistration,
  getBonusRegisterFailedTipsConfig as textsAfterRejection,
  getBonusUnloginTipsConfig as textsForGuests,
} from '@/rewards/bonuses/tips';
import { BonusLoadingSheet } from './BonusLoadingSheet';
import { BonusStateView } from './BonusStateView';
import ClaimSheet from './ClaimSheet';

interface Props {
  task_id: string;
  onClaim: (bonus_id: string) => void;
  onSignIn: () => void;
  onDone: () => void;
}

/** Texts and buttons of the sheet. */
interface SheetContent {
  title: string;
  /** Below the bonus. */
  paragraphs: readonly string[];
  /** Less important text below them. */
  note?: string;
  /** The bonus is still available, so the sheet shows it. */
  isBonusAvailable?: boolean;
  actions: readonly ButtonAction[];
}

/** Describes the bonus of a task, and offers the next step: signing in, taking part in the task, or collecting the bonus. */
export default function RegisterSheet({ task_id, onClaim, onSignIn, onDone }: Props) {
  const st = useStr();
  const style = useStyle(styles);
  const userId = useAccountInfoUserId();
  const isBusy = useBusy(taskLockKey(task_id));
  const { data: loadedTask, isLoading, refetch } = useQuery(bonusTask(task_id));
  const [registration, setRegistration] = useState<BonusTaskRegisterResult>();
  /** The latest response: whether the user takes part in the task, or why not. */
  const participation = registration ?? loadedTask;
  // If the registration omits the bonus or the task, they are unchanged.
  const bonus = registration?.bonus ?? loadedTask?.bonus;
  const task = registration?.task ?? loadedTask?.task;
  // Updated every second once the task is loaded.
  const time = useServerTime(task && second);
  if (!participation && isLoading)
    return <BonusLoadingSheet title={st('bonus_task_offer')} isLoading onRetry={refetch} onClose={onDone} />;

  // If the task can't be loaded, the user can still take part in it.
  const { task_registered = false, failed_reason } = participation ?? {};
  // Collected, used and expired bonuses have their own sheet. Its `onRegister` only closes it, as the user has registered.
  if (
    task_registered &&
    bonus?.bonus_id &&
    (bonus.status !== BonusStatus.un_collect || isBonusExpired(bonus, time))
  )
    return <ClaimSheet bonus_id={bonus.bonus_id} onRegister={onDone} onDone={onDone} />;
  const data = { task_registered, failed_reason, bonus, task };
  const closeAnd = (action: () => void) => () => {
    onDone();
    action();
  };
  const register = () =>
    void bonusTaskRegister(task_id, (outcome) => {
      if (outcome.status === 'accepted') setRegistration(outcome.reply);
      else reportOutcome()(outcome);
    });
  const gotIt = { text: st('got_it_title'), onPress: onDone };

  const registeredContent = (): SheetContent => {
    const { title, textDesc, tips } = textsAfterRegistration({ data, $st: st });
    const bonusId = bonus?.bonus_id ?? '';
    const claim = closeAnd(() => onClaim(bonusId));
    const isBonusAvailable = bonusId !== '';
    return {
      title,
      paragraphs: textDesc,
      // After the end, the bonus can't be collected any more.
      note: task && time < task.end_time ? tips : undefined,
      isBonusAvailable,
      actions: isBonusAvailable ? [gotIt, { text: st('bonus_collect_short'), onPress: claim }] : [gotIt],
    };
  };
  const signInContent = (): SheetContent => ({
    title: st('bonus_task_register_login'),
    paragraphs: [st('bonus_task_register_login_content')],
    isBonusAvailable: true,
    actions: [
      { text: st('button_cancel'), onPress: onDone },
      { text: st('transaction_export_goto_sign_in'), onPress: closeAnd(onSignIn) },
    ],
  });
  /** Explains to guests that the task hasn't started or has ended. */
  const inactiveContentForGuests = (): SheetContent => {
    // These texts name the bonus.
    if (!bonus) return failureContent();
    // The `title` of these texts always asks guests to sign in. That the task is inactive is in the other two.
    const { textDesc: inactiveTitle, tips: explanation } = textsForGuests({ data, $st: st });
    return { title: inactiveTitle.join(' '), paragraphs: [explanation], actions: [gotIt] };
  };
  const offerContent = (): SheetContent => ({
    title: st('bonus_task_offer'),
    paragraphs: [],
    note: task && st('bonus_task_until', { time: DateUtils.dateFormatter(task.end_time, 'YEAR_MINUTE') }),
    isBonusAvailable: true,
    actions: [{ text: st('bonus_task_register'), onPress: register, loading: isBusy }],
  });
  /** Explains why the user can't take part in the task. */
  const failureContent = (reason?: string): SheetContent => {
    const { title, textDesc, btnType } = textsAfterRejection({
      data: { ...data, failed_reason: reason },
      $st: st,
    });
    return {
      title,
      paragraphs: textDesc,
      // These buttons only close the sheet or open the support page, so `go` needs no bonus.
      actions: btnType.map((type) => ({
        text: bonusButtons[type].text(),
        onPress: closeAnd(() => bonusButtons[type].go({})),
      })),
    };
  };
  const contentOfSheet = (): SheetContent => {
    if (task_registered) return registeredContent();
    // The server doesn't know the task, so neither a sign-in nor a registration would help.
    const isUnknown = loadedTask !== undefined && !bonus && !task;
    if (isUnknown) return failureContent();
    const isInactive = task !== undefined && (time < task.start_time || time > task.end_time);
    if (!userId) return isInactive ? inactiveContentForGuests() : signInContent();
    const isRejected = registration !== undefined;
    if (isRejected) return failureContent(failed_reason);
    if (isInactive) return failureContent(BonusRegisterFailedReason.task_time_invalid);
    return offerContent();
  };
  const { title, paragraphs, note, isBonusAvailable = false, actions } = contentOfSheet();
  return (
    <SheetFrame title={title} onClose={onDone} actions={actions}>
      <BonusStateView bonus={isBonusAvailable ? bonus : undefined} text={paragraphs.join('\n')} isOnSheet>
        {Boolean(note) && <Text style={style.note}>{note}</Text>}
      </BonusStateView>
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
