import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useRecentlyUnanswered } from '@/change/recovery/unanswered';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { appSheet } from '@/component/sheet/appSheet';

interface Props {
  /** Lock key of the form. */
  lockKey: string;
  /** Prefix of the form's change kinds, if other forms have the same lock key. */
  kind?: string;
  /** History that contains the outcome, or a function that opens it. */
  history: 'withdraw' | 'conversion' | 'transfer' | (() => void);
}

/** Notice that the last change of this form has had no response, with a link to the history. */
export const UnansweredNotice = ({ lockKey, kind, history }: Props) => {
  const st = useStr();
  if (!useRecentlyUnanswered(lockKey, kind)) return null;
  const open = () => {
    appSheet.dismissAll();
    if (typeof history === 'function') history();
    else if (history === 'transfer') navigate('TransferRecordPage');
    else navigate('dwHistory', { type: history });
  };
  return <HorizontalTips text={st('change_unknown')} buttonText={st('word_history')} onButtonPress={open} />;
};
