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
  /** Paragraphs below the bonus. */
  textDesc: readonly string[];
  /** Less important text below them. */
  tips?: string;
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
  // Fields that the response omits keep their values.
  const bonus = registration?.bonus ?? loadedTask?.bonus;
  const task = registration?.task ?? loadedTask?.task;
  // Updated every second once the task is loaded.
  const time = useServerTime(task && second);
  if (!loadedTask && !registration && isLoading)
    return <BonusLoadingSheet title={st('bonus_task_offer')} isLoading onRetry={refetch} onClose={onDone} />;

  // If the task can't be loaded, the user can still take part in it.
  const { task_registered = false, failed_reason } = registration ?? loadedTask ?? {};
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

  const isInactive = task !== undefined && (time < task.start_time || time > task.end_time);
  // The server doesn't know the task, so neither a sign-in nor a registration would help.
  const isUnknown = loadedTask !== undefined && !bonus && !task;

  const registeredContent = (): SheetContent => {
    const { title, textDesc, tips } = textsAfterRegistration({ data, $st: st });
    const bonusId = bonus?.bonus_id ?? '';
    const claim = closeAnd(() => onClaim(bonusId));
    const isBonusAvailable = bonusId !== '';
    return {
      title,
      textDesc,
      // After the end, the bonus can't be collected any more.
      tips: task && time < task.end_time ? tips : undefined,
      isBonusAvailable,
      actions: isBonusAvailable ? [gotIt, { text: st('bonus_collect_short'), onPress: claim }] : [gotIt],
    };
  };
  const guestContent = (): SheetContent => {
    if (isInactive) {
      // The `title` for guests asks them to sign in, which wouldn't help now, so it is left out.
      const { textDesc: heading, tips: explanation } = textsForGuests({ data, $st: st });
      return { title: heading.join(' '), textDesc: [explanation], actions: [gotIt] };
    }
    const signIn = {
      text: st('transaction_export_goto_sign_in'),
      onPress: closeAnd(onSignIn),
    };
    return {
      title: st('bonus_task_register_login'),
      textDesc: [st('bonus_task_register_login_content')],
      isBonusAvailable: true,
      actions: [{ text: st('button_cancel'), onPress: onDone }, signIn],
    };
  };
  const offerContent = (): SheetContent => ({
    title: st('bonus_task_offer'),
    textDesc: [],
    tips: task && st('bonus_task_until', { time: DateUtils.dateFormatter(task.end_time, 'YEAR_MINUTE') }),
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
      textDesc,
      // These buttons only close the sheet or open the support page, so `go` needs no bonus.
      actions: btnType.map((type) => ({
        text: bonusButtons[type].text(),
        onPress: closeAnd(() => bonusButtons[type].go({})),
      })),
    };
  };
  const contentOfSheet = (): SheetContent => {
    if (task_registered) return registeredContent();
    if (isUnknown) return failureContent();
    if (!userId) return guestContent();
    // The user has tried to register, but `task_registered` is still false.
    if (registration) return failureContent(failed_reason);
    if (isInactive) return failureContent(BonusRegisterFailedReason.task_time_invalid);
    return offerContent();
  };
  const { title, textDesc, tips, isBonusAvailable = false, actions } = contentOfSheet();
  return (
    <SheetFrame title={title} onClose={onDone} actions={actions}>
      <BonusStateView bonus={isBonusAvailable ? bonus : undefined} text={textDesc.join('\n')} isOnSheet>
        {Boolean(tips) && <Text style={style.tips}>{tips}</Text>}
      </BonusStateView>
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  tips: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
