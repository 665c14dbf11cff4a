import { collect } from './collector';

interface HandledError {
  err: unknown;
  name: string;
  /** Short texts by which reports are grouped. */
  tags?: Record<string, string>;
  extras?: Record<string, unknown>;
}

/** An error that the app got over, for those who mend it. */
export const customReport = ({ err, name, tags, extras }: HandledError) =>
  collect({ kind: 'error', name, data: { err, tags, extras } });

export const sentryOnlineLogger = {
  error: (message: string, { error }: { error: unknown }) => customReport({ err: error, name: message }),
};
