import type { ChangeVariant } from './changeKinds';
import type { PendingRequest, StoredFollowUp } from './requestTypes';

// Requests as they are stored on the device. Other versions of the app have to read them, so these fields can't be renamed. The
// rest of the app only uses `PendingRequest`.

export interface FollowUpOnDevice {
  kind: string;
  data?: unknown;
  /** `replacedId` */
  carriesOut?: string;
  completed?: readonly string[];
  isDone?: true;
}

export interface RequestOnDevice {
  id: string;
  since: number;
  time: number;
  /** `kind` */
  what: ChangeVariant;
  /** `fingerprint` */
  chosen: string;
  step: string;
  /** A later change was accepted. */
  isPast?: boolean;
  /** It was of the same kind. */
  isReplaced?: boolean;
  followUp?: FollowUpOnDevice;
  reply?: unknown;
  /** The user knows the outcome. */
  isRead?: boolean;
}

export const parseFollowUp = ({ carriesOut, ...followUp }: FollowUpOnDevice): StoredFollowUp => ({
  ...followUp,
  replacedId: carriesOut,
});

const waitsForOf = ({ isRead, reply }: RequestOnDevice): PendingRequest['waitsFor'] => {
  if (isRead) return 'followUp';
  return reply === undefined ? 'response' : 'notice';
};

const laterAcceptedOf = ({ isPast, isReplaced }: RequestOnDevice): PendingRequest['laterAccepted'] => {
  if (isReplaced) return 'sameKind';
  return isPast ? 'otherKind' : undefined;
};

export const parseRequest = (stored: RequestOnDevice): PendingRequest => {
  const { id, since, time, what, chosen, step, followUp, reply } = stored;
  return {
    id,
    since,
    time,
    kind: what,
    fingerprint: chosen,
    step,
    waitsFor: waitsForOf(stored),
    laterAccepted: laterAcceptedOf(stored),
    followUp: followUp && parseFollowUp(followUp),
    reply,
  };
};

const formatFollowUp = ({ replacedId, ...followUp }: StoredFollowUp): FollowUpOnDevice => ({
  ...followUp,
  carriesOut: replacedId,
});

export const formatRequest = (request: PendingRequest): RequestOnDevice => {
  const { id, since, time, kind, fingerprint, step, waitsFor, laterAccepted, followUp, reply } = request;
  return {
    id,
    since,
    time,
    what: kind,
    chosen: fingerprint,
    step,
    isPast: laterAccepted !== undefined,
    isReplaced: laterAccepted === 'sameKind',
    followUp: followUp && formatFollowUp(followUp),
    reply,
    isRead: waitsFor === 'followUp',
  };
};
