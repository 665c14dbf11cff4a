import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useRecentlyUnanswered } from '@/change/recovery/unanswered';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { appSheet } from '@/component/sheet/appSheet';

interface Props {
  /** What the form changes. */
  lockKey: string;
  /** How the names of its changes begin, where others change the same thing. */
  kind?: string;
  /** The list that tells what became of it; other areas give the way to theirs. */
  history: 'withdraw' | 'conversion' | 'transfer' | (() => void);
}

/** Beside a form that is empty again: what its user has confirmed just before may have gone through without a word. */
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
