import { useBottomSheet, useBottomSheetInternal } from '@gorhom/bottom-sheet';
import { useAnimatedReaction } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

// Views without content, to be placed in a sheet. They wait until the library can start its opening or closing animation.

interface HeightProps {
  height: number;
  onApplied: () => void;
}

/** Calls `onApplied` once the library has applied the height. A sheet that opens earlier rises to the previous height first. */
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
      return !isAtBottom && animatedAnimationState.get().nextIndex !== -1;
    },
    (canClose) => {
      if (canClose) scheduleOnRN(close);
    },
  );
  return null;
};
