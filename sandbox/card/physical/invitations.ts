// Simulates the progress of invited friends towards a physical card.

import { uidOf } from '../../account/accounts';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { invitedBy } from '../../rewards/referrals/invitations';
import { defaultCodeOf } from '../../rewards/referrals/shareCodes';
import { isReceived } from './deliveries';

/** Number of invited friends who must receive their physical card. */
const goal = 10;

/** Card progress of the users whom this user has invited. */
export const inviteInfoOf = ({ world, exchange, userId }: RequestContext) => {
  const stateOf = (guestId: string) => {
    const cards = exchange.cards.ownedBy(guestId);
    if (cards.some((card) => isReceived(world, card))) return 'RECEIVED';
    return cards.length ? 'APPLIED' : 'INVITED';
  };
  const list = invitedBy(world, userId).map((invitedUser) => ({
    // Masks the middle of the UID, whose last digits are those of the account id.
    uid: `${uidOf(invitedUser.userId).slice(0, 2)}****${invitedUser.userId.slice(-2)}`,
    status: stateOf(invitedUser.userId),
    create_at: invitedUser.time,
  }));
  const receivedCount = list.filter(({ status }) => status === 'RECEIVED').length;
  return {
    invite_code: defaultCodeOf(world, userId),
    goal,
    invited_count: list.length,
    // Includes the friends who have received their card.
    applied_count: list.filter(({ status }) => status === 'APPLIED').length + receivedCount,
    received_count: receivedCount,
    list,
  };
};
