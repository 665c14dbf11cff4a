import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';

/** What goes with whoever leaves, in words of its own. */
export interface Loss {
  title: string;
  content: string;
  stay: string;
}

const unsentText = (): Loss => ({
  title: $st('community_leave'),
  content: $st('community_leave_text'),
  stay: $st('community_leave_not'),
});

/** For who leaves while their text is being sent: it isn't lost, but they won't hear whether it has arrived. */
export const sendingText = (): Loss => ({
  title: $st('community_leave_sending'),
  content: $st('community_leave_sending_text'),
  stay: $st('community_leave_wait'),
});

/** Whether something that was not sent may be lost: a text, where nothing else is said. */
export const askToLeave = ({ title, content, stay } = unsentText()) =>
  AlertOb({ title, content, cancelText: stay, okText: $st('community_leave_yes') });
