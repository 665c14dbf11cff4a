import { useBottomSheet, useBottomSheetInternal } from '@gorhom/bottom-sheet';
import { useAnimatedReaction } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

// Workarounds for the sheet library, which ignores or misplaces an animation that starts too early. Place these views into a sheet:
// they render nothing, and wait until its opening or closing animation can start.

interface HeightProps {
  height: number;
  onApplied: () => void;
}

/**
 * Calls `onApplied` once the library has applied a new height of the sheet. Open the sheet only then: it would first rise to its
 * old height.
 */
export const WaitForHeight = ({ height, onApplied }: HeightProps) => {
  const { animatedDetentsState, animatedLayoutState } = useBottomSheetInternal();
  useAnimatedReaction(
    () => {
      const top = Math.max(0, animatedLayoutState.get().containerHeight - height);
      return animatedDetentsState.get().detents?.[0] === top;
    },
    (isApplied) => {
      if (isApplied) scheduleOnRN(onApplied);
    },
    [height],
  );
  return null;
};

/** Closes the sheet. The library ignores `close` until the opening animation has moved the sheet. */
export const StartClosing = () => {
  const { close } = useBottomSheet();
  const { animatedPosition, animatedDetentsState, animatedAnimationState } = useBottomSheetInternal();
  useAnimatedReaction(
    () => {
      const isAtBottom = animatedPosition.get() === animatedDetentsState.get().closedDetentPosition;
      // -1 stands for the closed sheet.
      const isAlreadyClosing = animatedAnimationState.get().nextIndex === -1;
      return !isAtBottom && !isAlreadyClosing;
    },
    (canClose) => {
      if (canClose) scheduleOnRN(close);
    },
  );
  return null;
};
