import { accountInfo } from '@/account/state/accountInfo';
import { minute } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { inPatience } from '@/share/inPatience';
import { invitePoster } from '@/share/invitePoster';
import { openPoster } from '@/share/openPoster';
import { products } from './products';
import { type ShareCode, shareCodes, withOwnCode } from './rebates';

/** The most that friends get back of a fee: how much of it depends on what they trade. */
export const giftOf = (codes: readonly ShareCode[], code: string): number => {
  const { referralCode } = accountInfo.read();
  const meant = withOwnCode(codes, referralCode).find(({ share_code }) => share_code === code);
  const parts = products.map(({ part }) => Number(meant?.[part]));
  return Math.max(0, ...parts.filter(Number.isFinite));
};

/** Invites by a picture, which says what friends get. Where nobody tells that soon, it does without. */
export const shareInvitation = (code: string) =>
  openPoster(async () => {
    // The page of the codes has just read them.
    const codes = await inPatience(queries.fetch({ ...shareCodes, freshFor: minute }));
    return invitePoster(code, codes && giftOf(codes, code));
  });
