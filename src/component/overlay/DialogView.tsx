import { type ReactNode, useEffect, useId, useRef } from 'react';
import { View, type ViewProps } from 'react-native';
import { holdFocus } from '@/platform/page/holdFocus';
import { useCover } from './coverPages';
import { DialogTitleId } from './dialogTitle';

interface Props extends ViewProps {
  /** iPhones have no back button: their screen reader has a gesture. */
  onEscape?: () => void;
  children: ReactNode;
}

/**
 * The box of a sheet or a dialog: until it is gone, or another has opened above it, the keyboard and screen readers stay inside.
 * Its heading names it.
 */
export const DialogView = ({ onEscape, children, ...view }: Props) => {
  const box = useRef<View>(null);
  const titleId = useId();
  useEffect(() => holdFocus(box.current), []);
  return (
    <View
      ref={box}
      role="dialog"
      aria-modal
      aria-hidden={useCover() || undefined}
      accessibilityViewIsModal
      aria-labelledby={titleId}
      onAccessibilityEscape={onEscape}
      {...view}
    >
      <DialogTitleId value={titleId}>{children}</DialogTitleId>
    </View>
  );
};
