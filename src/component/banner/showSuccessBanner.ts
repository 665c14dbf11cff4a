import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import { showBanner } from './showBanner';

/** Message after a completed transaction. */
export interface SuccessMessage {
  /** Such as "Bought 0.0267 ETH". */
  title: string;
  /** The most important numbers. */
  content?: string;
  /** Opens the page where the funds are now. */
  next?: { text: string; open: () => void };
}

/** Confirms a completed transaction. Replaces the previous message. */
export const showSuccessBanner = ({ title, content, next }: SuccessMessage) => {
  showBanner({
    // The fixed `id` replaces the previous message, and `isDone` sets the look. `type` is required, but not evaluated at present.
    id: 'done',
    type: 'done',
    isDone: true,
    title,
    content,
    action: next?.text,
    onPress: next?.open,
  });
  hapticTrigger(AppHapticType.toast);
};
