import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';

/** Texts of a dialog about what the user would lose by leaving. */
export interface LeaveWarning {
  title: string;
  content?: string;
  stay: string;
}

const unsentText = (): LeaveWarning => ({
  title: $st('community_leave'),
  stay: $st('community_leave_not'),
});

/** For users who leave while a text is being sent. It isn't lost, but they won't see the outcome. */
export const sendingWarning = (): LeaveWarning => ({
  title: $st('community_leave_sending'),
  stay: $st('community_leave_wait'),
});

/** Asks whether to leave and discard something, by default an unsent text. Emits true if the user leaves. */
export const confirmLeave = ({ title, content, stay } = unsentText()) =>
  AlertOb({ title, content, cancelText: stay, okText: $st('community_leave_yes') });
