import { accountInfo } from '@/account/state/accountInfo';
import { minute } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { invitePoster } from '@/share/invitePoster';
import { openPoster } from '@/share/openPoster';
import { withPosterTimeout } from '@/share/withPosterTimeout';
import { products } from './products';
import type { ShareCode } from './rebateRecords';
import { shareCodes, withOwnCode } from './rebates';

/** Maximum part of their fees that friends get back, as a fraction; 0 if unknown. The actual one depends on what they trade. */
export const maxFriendsShareOf = (codes: readonly ShareCode[], code: string): number => {
  const { referralCode } = accountInfo.read();
  // The server can omit the user's own code in its entry.
  const shareCode = withOwnCode(codes, referralCode).find(({ share_code }) => share_code === code);
  const shares = products.map(({ shareField }) => Number(shareCode?.[shareField]));
  return Math.max(0, ...shares.filter(Number.isFinite));
};

/** Shares a poster with an invitation. It names the friends' share, unless that takes too long to load. */
export const shareInvitation = (code: string) =>
  openPoster(async () => {
    // Cached by the page that the user comes from.
    const codes = await withPosterTimeout(queries.fetch({ ...shareCodes, staleTime: minute }));
    return invitePoster(code, codes && maxFriendsShareOf(codes, code));
  });
