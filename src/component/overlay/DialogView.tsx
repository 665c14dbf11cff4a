import { type ReactNode, useEffect, useId, useRef } from 'react';
import { View, type ViewProps } from 'react-native';
import { trapFocus } from '@/platform/page/trapFocus';
import { useCoverPages } from './coverPages';
import { DialogTitleId } from './dialogTitle';

interface Props extends ViewProps {
  /** Called by the screen reader's gesture to go back, as iPhones have no back button. */
  onEscape?: () => void;
  children: ReactNode;
}

/** Container of sheets and dialogs. Keeps the focus of keyboard and screen readers inside, and is named after its heading. */
export const DialogView = ({ onEscape, children, ...view }: Props) => {
  const box = useRef<View>(null);
  const titleId = useId();
  useEffect(() => trapFocus(box.current), []);
  return (
    <View
      ref={box}
      role="dialog"
      aria-modal
      // The hook hides the pages below from screen readers, and returns whether a later dialog covers this one.
      aria-hidden={useCoverPages() || undefined}
      accessibilityViewIsModal
      aria-labelledby={titleId}
      onAccessibilityEscape={onEscape}
      {...view}
    >
      <DialogTitleId value={titleId}>{children}</DialogTitleId>
    </View>
  );
};
