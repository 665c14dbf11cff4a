import { collect } from './collector';

interface HandledError {
  err: unknown;
  name: string;
  /** Short texts to group reports by. */
  tags?: Record<string, string>;
  extras?: Record<string, unknown>;
}

/** Reports an error that the app has handled. */
export const customReport = ({ err, name, tags, extras }: HandledError) =>
  collect({ kind: 'error', name, data: { err, tags, extras } });

/** Same as `customReport`, but without tags. Only used for passkeys. */
export const sentryOnlineLogger = {
  error: (message: string, { error }: { error: unknown }) => customReport({ err: error, name: message }),
};
