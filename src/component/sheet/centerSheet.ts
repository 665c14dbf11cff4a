import type { ReactElement } from 'react';
import { createLiveValue } from '@/base/store/liveValue';

interface CenterSheet {
  isVisible: boolean;
  /** A tap outside hides it. */
  isDismissable: boolean;
  content?: ReactElement;
}

const state = createLiveValue<CenterSheet>({ isVisible: false, isDismissable: true });

/** The app's one dialog in the middle of the screen. */
export const centerSheet = {
  present: (content?: ReactElement, dismissable?: boolean) => {
    const { content: shown, isDismissable } = state.get();
    state.set({ isVisible: true, content: content ?? shown, isDismissable: dismissable ?? isDismissable });
  },
  dismiss: () => state.set({ ...state.get(), isVisible: false, content: undefined }),
};

export const useAppCenterSheet = () => centerSheet;

/** Out of sight, to be shown again as it was. */
export const hideCenterSheet = () => state.set({ ...state.get(), isVisible: false });

export const useCenterSheetState = state.use;
