import type { ReactElement } from 'react';
import { createLiveValue } from '@/base/store/liveValue';

interface CenterSheet {
  isVisible: boolean;
  /** A tap outside hides the dialog. */
  isDismissable: boolean;
  content?: ReactElement;
}

const state = createLiveValue<CenterSheet>({ isVisible: false, isDismissable: true });

/** A single centred dialog. */
export const centerSheet = {
  /** Omitted arguments keep their last value. Pass `dismissable`, as the last one can be that of another dialog. */
  present: (content?: ReactElement, dismissable?: boolean) => {
    const { content: currentContent, isDismissable } = state.get();
    state.set({
      isVisible: true,
      content: content ?? currentContent,
      isDismissable: dismissable ?? isDismissable,
    });
  },
  dismiss: () => state.set({ ...state.get(), isVisible: false, content: undefined }),
};

export const useAppCenterSheet = () => centerSheet;

/** Hides the dialog after a tap outside, but keeps its content: `present()` shows it again. */
export const hideCenterSheet = () => state.set({ ...state.get(), isVisible: false });

export const useCenterSheetState = state.use;
