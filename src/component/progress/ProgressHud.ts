import { createLiveValue } from '@/base/store/liveValue';

export enum ProgressHUDMaskType {
  /** The page stays usable. */
  None = 1,
  /** Blocks the page. */
  Clear = 2,
  /** Blocks the page and darkens it. */
  Black = 3,
}

export interface Progress {
  kind: 'busy' | 'info' | 'success' | 'error';
  /** Message to the user. */
  status?: string;
  /** From 0 to 1, if known. */
  progress?: number;
  mask: ProgressHUDMaskType;
}

const currentProgress = createLiveValue<Progress | undefined>(undefined);
/** Milliseconds for which a result is shown. */
const resultDuration = 2000;

const show = (progress: Omit<Progress, 'mask'>, mask = ProgressHUDMaskType.Clear) => {
  const shownProgress = { ...progress, mask };
  currentProgress.set(shownProgress);
  // Results disappear automatically, and progress only on `dismiss`.
  if (shownProgress.kind !== 'busy')
    setTimeout(() => {
      if (currentProgress.get() === shownProgress) currentProgress.set(undefined);
    }, resultDuration);
};

/** Progress indicator above everything else. Blocks the page by default. */
export const ProgressHud = {
  show: (mask?: ProgressHUDMaskType) => show({ kind: 'busy' }, mask),
  showWithStatus: (status: string, mask?: ProgressHUDMaskType) => show({ kind: 'busy', status }, mask),
  showInfoWithStatus: (status: string, mask?: ProgressHUDMaskType) => show({ kind: 'info', status }, mask),
  showSuccessWithStatus: (status: string, mask?: ProgressHUDMaskType) =>
    show({ kind: 'success', status }, mask),
  showErrorWithStatus: (status: string, mask?: ProgressHUDMaskType) => show({ kind: 'error', status }, mask),
  showProgressWithStatus: (progress: number, status: string, mask?: ProgressHUDMaskType) =>
    show({ kind: 'busy', status, progress }, mask),
  dismiss: () => currentProgress.set(undefined),
  /** Also dismisses an indicator that was opened in the meantime. */
  dismissWithDelay: (ms: number) => {
    setTimeout(ProgressHud.dismiss, ms);
  },
};

export const useProgress = currentProgress.use;
