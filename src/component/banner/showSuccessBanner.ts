import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import { showBanner } from './showBanner';

/** What has become of the user's money, as it stands on the screen once it has moved. */
export interface Done {
  /** "Bought 0.0267 ETH" */
  title: string;
  /** The figures that matter with it. */
  content?: string;
  /** Where the money is now. */
  next?: { text: string; open: () => void };
}

/** Answers a step that has moved money. The latest answer takes the place of the last. */
export const showSuccessBanner = ({ title, content, next }: Done) => {
  showBanner({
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
