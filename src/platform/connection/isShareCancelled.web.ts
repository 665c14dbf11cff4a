/** Whether the user has closed the system's share dialog, which is no error. */
export const isShareCancelled = (error: unknown) =>
  error instanceof DOMException && error.name === 'AbortError';
