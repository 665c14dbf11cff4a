import { createLiveValue } from '@/base/store/liveValue';

export enum ProgressHUDMaskType {
  None = 1,
  Clear = 2,
  Black = 3,
}

export interface Progress {
  kind: 'busy' | 'info' | 'success' | 'error';
  status?: string;
  /** From 0 to 1, where it is known. */
  progress?: number;
  mask: ProgressHUDMaskType;
}

const shown = createLiveValue<Progress | undefined>(undefined);
const resultDuration = 2000;

const show = (progress: Omit<Progress, 'mask'>, mask = ProgressHUDMaskType.Clear) => {
  const next = { ...progress, mask };
  shown.set(next);
  // A result tells itself and goes; work in progress stays until it is dismissed.
  if (next.kind !== 'busy')
    setTimeout(() => {
      if (shown.get() === next) shown.set(undefined);
    }, resultDuration);
};

/** Shows that the app is busy, above everything, and keeps a second tap from doing anything. */
export const ProgressHud = {
  show: (mask?: ProgressHUDMaskType) => show({ kind: 'busy' }, mask),
  showWithStatus: (status: string, mask?: ProgressHUDMaskType) => show({ kind: 'busy', status }, mask),
  showInfoWithStatus: (status: string, mask?: ProgressHUDMaskType) => show({ kind: 'info', status }, mask),
  showSuccessWithStatus: (status: string, mask?: ProgressHUDMaskType) =>
    show({ kind: 'success', status }, mask),
  showErrorWithStatus: (status: string, mask?: ProgressHUDMaskType) => show({ kind: 'error', status }, mask),
  showProgressWithStatus: (progress: number, status: string, mask?: ProgressHUDMaskType) =>
    show({ kind: 'busy', status, progress }, mask),
  dismiss: () => shown.set(undefined),
  dismissWithDelay: (ms: number) => {
    setTimeout(ProgressHud.dismiss, ms);
  },
};

export const useProgress = shown.use;
