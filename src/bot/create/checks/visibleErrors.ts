import { isRecord } from '@/network/values';

// Forms display errors at their fields. If starting a bot fails with the same text, no toast repeats it.

/** Returns whether the field with the error is visible. */
type VisibilityCheck = () => Promise<boolean>;

const visibilityChecks = new Map<string, VisibilityCheck>();

/** Registers an error that is displayed at its field. Returns the function that removes it. */
export const registerVisibleError = (text: string, isFieldVisible: VisibilityCheck) => {
  visibilityChecks.set(text, isFieldVisible);
  return () => {
    if (visibilityChecks.get(text) === isFieldVisible) visibilityChecks.delete(text);
  };
};

/** Whether the error is visible at its field, so that no toast is needed. */
export const isErrorVisible = async (error: unknown): Promise<boolean> => {
  const isFieldVisible = isRecord(error) ? visibilityChecks.get(String(error.message)) : undefined;
  return isFieldVisible !== undefined && (await isFieldVisible());
};
