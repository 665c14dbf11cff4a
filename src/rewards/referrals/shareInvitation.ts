import { firstValueFrom } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { withinTime } from '@/network/withinTime';
import { invitePoster } from '@/share/invitePoster';
import { openPoster } from '@/share/openPoster';
import { products } from './products';
import { RebateApi, type ShareCode, withOwnCode } from './rebates';

const patience = 4000;

/** The most that friends get back of a fee: how much of it depends on what they trade. */
export const giftOf = (codes: readonly ShareCode[], code: string): number => {
  const { referralCode } = accountInfo.read();
  const meant = withOwnCode(codes, referralCode).find(({ share_code }) => share_code === code);
  const parts = products.map(({ part }) => Number(meant?.[part]));
  return Math.max(0, ...parts.filter(Number.isFinite));
};

const findGift = (code: string): Promise<number | undefined> =>
  withinTime(firstValueFrom(RebateApi().shareCodeListGet()), patience).then(
    (codes) => giftOf(codes, code),
    () => undefined,
  );

/** Invites by a picture, which says what friends get. Where nobody tells that soon, it does without. */
export const shareInvitation = (code: string) =>
  openPoster(async () => invitePoster(code, await findGift(code)));
