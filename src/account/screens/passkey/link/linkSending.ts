import { map, type Observable } from 'rxjs';
import { AccountService } from '@/account/client/AccountService';
import type { StepTransaction } from '@/account/verification/StepRequest';
import { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { State } from '@/network/store/RuntimeStateManager';
import { Constants } from '@/platform/build/constants';

export type LinkChannel = typeof VerifyCodeType.email | typeof VerifyCodeType.sms;

/** Milliseconds until another link can be sent, and until one that nobody opens has expired. */
const pause = minute;
const lifetime = 5 * minute;

/** What a page knows of the links that it has had sent. */
export interface LinkSending {
  state: State;
  channel: LinkChannel;
  codeIds: Partial<Record<LinkChannel, string>>;
  /** When the last link went out, and when the next one can. */
  sentAt?: number;
  resendAt: number;
}

export const firstSending = (channel: LinkChannel): LinkSending => ({
  state: State.UNKNOWN,
  channel,
  codeIds: {},
  resendAt: 0,
});

export const beginSending = (known: LinkSending, channel: LinkChannel): LinkSending => ({
  ...known,
  channel,
  state: State.ING,
  resendAt: Date.now() + pause,
});

export const linkSent = (known: LinkSending, codeId: string): LinkSending => ({
  ...known,
  state: State.DONE,
  sentAt: Date.now(),
  codeIds: { ...known.codeIds, [known.channel]: codeId },
});

/** A link that did not go out need not be waited for. */
export const linkFailed = (known: LinkSending): LinkSending => ({
  ...known,
  state: State.FAILED,
  resendAt: 0,
});

export const isExpired = ({ state, sentAt }: LinkSending, time: number): boolean =>
  state !== State.ING && sentAt !== undefined && time - sentAt >= lifetime;

/** Seconds until the next link can be sent. */
export const countdownOf = ({ resendAt }: LinkSending, time: number): number =>
  Math.max(Math.ceil((resendAt - time) / 1000), 0);

interface Place {
  lang: string;
  /** The city of the user's address, where it is known. */
  city?: unknown;
}

/** Sends a link, and gives its id. */
export const requestLink = (
  { channel, codeIds }: LinkSending,
  { txn_id, usage, biz_params, device_info }: StepTransaction,
  { lang, city }: Place,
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
