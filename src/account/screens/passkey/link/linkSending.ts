import { map, type Observable } from 'rxjs';
import { AccountService } from '@/account/client/AccountService';
import type { StepTransaction } from '@/account/verification/StepRequest';
import { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { State } from '@/network/store/RuntimeStateManager';
import { Constants } from '@/platform/build/constants';

// Users can verify a transaction, such as a withdrawal, by opening a link that they receive by email or text message.

export type LinkChannel = typeof VerifyCodeType.email | typeof VerifyCodeType.sms;

/** Milliseconds until another link can be sent, and until a link expires. */
const resendDelay = minute;
const linkLifetime = 5 * minute;

/** State of the links sent from a page. */
export interface LinkSendState {
  /** Of the last link: UNKNOWN before the first one, ING while a link is being sent. */
  state: State;
  channel: LinkChannel;
  /** Ids of the last links by email and by text message. The user may open either. */
  codeIds: Partial<Record<LinkChannel, string>>;
  /** Like `resendAt`, a time of the device in milliseconds since 1970, and not of the server. */
  sentAt?: number;
  resendAt: number;
}

export const firstLinkState = (channel: LinkChannel): LinkSendState => ({
  state: State.UNKNOWN,
  channel,
  codeIds: {},
  resendAt: 0,
});

export const markLinkSending = (current: LinkSendState, channel: LinkChannel): LinkSendState => ({
  ...current,
  channel,
  state: State.ING,
  resendAt: Date.now() + resendDelay,
});

export const markLinkSent = (current: LinkSendState, codeId: string): LinkSendState => ({
  ...current,
  state: State.DONE,
  sentAt: Date.now(),
  codeIds: { ...current.codeIds, [current.channel]: codeId },
});

/** After an error, another link can be sent immediately. */
export const markLinkFailed = (current: LinkSendState): LinkSendState => ({
  ...current,
  state: State.FAILED,
  resendAt: 0,
});

/** Whether the last link has expired. `time` is the device's current time, like `sentAt`. */
export const isExpired = ({ state, sentAt }: LinkSendState, time: number): boolean =>
  state !== State.ING && sentAt !== undefined && time - sentAt >= linkLifetime;

/** Seconds until another link can be sent. `time` is the device's current time, like `resendAt`. */
export const countdownOf = ({ resendAt }: LinkSendState, time: number): number =>
  Math.max(Math.ceil((resendAt - time) / 1000), 0);

interface UserLocation {
  lang: string;
  /** City of the user's IP address, if known. */
  city?: unknown;
}

/** Sends a link and returns its id. */
export const requestLink = (
  { channel, codeIds }: LinkSendState,
  { txn_id, usage, biz_params, device_info }: StepTransaction,
  { lang, city }: UserLocation,
): Observable<string> =>
  AccountService.sendHyperlink({
    txn_id,
    usage,
    lang,
    type: channel,
    is_resend: codeIds[channel] !== undefined,
    device_name: Constants.os,
    ip_location: city,
    biz_start_time: now(),
    biz_params,
    device_info,
  }).pipe(map(({ code_id }) => code_id));
