// Simulates how a card issuer handles an application.

import { whiteListsOf } from '../../account/accessServices';
import { accountWithUid } from '../../account/accounts';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import type { JsonObject } from '../../market/wire';
import { hasFile } from '../files/sensitiveFiles';
import { consumeVerification } from '../verifiedRequests';
import type { Address, Card, CardType, Issuer } from './cards';
import { checkApplicant } from './issuingRules';

/**
 * Counted separately for each type. Cancelled cards don't count, so a user with four active and
 * two cancelled cards of a type can still get a fifth active one.
 */
const maxPerType = 5;
const adultAge = 18;
const welcomePoints = 1000;

/**
 * The region alone decides: without one, or with an empty one, the card gets no address, whatever
 * the other fields contain.
 */
const addressIn = ({ region, city, street, house_number, post_code }: JsonObject): Address | undefined =>
  region
    ? {
        region: String(region),
        city: String(city),
        street: String(street),
        house_number: String(house_number),
        post_code: String(post_code),
      }
    : undefined;

/** Birth dates have the format "1990/01/31". */
const checkAge = (birthDate: unknown, now: number) => {
  // Missing parts become 0, but text that isn't a number becomes NaN. `Date.UTC` then returns NaN
  // too, and every comparison with it is false.
  const [year = 0, month = 0, day = 0] = String(birthDate).split('/').map(Number);
  // `Date.UTC` counts months from 0. "2008/06/01" gives midnight UTC on 1 June 2026, and from that
  // moment on the applicant is old enough.
  const adultSince = Date.UTC(year + adultAge, month - 1, day);
  // Negated, to also reject unreadable dates.
  if (!(adultSince <= now))
    throw new RejectedRequestError(512_008, `Cards are for people from ${adultAge} on.`);
};

const sharedTypes: ReadonlySet<unknown> = new Set<CardType>(['FAMILY', 'CORPORATE']);
/** Types of the issuer "card", which issues Visa cards. */
const visaTypes: readonly CardType[] = ['NORMAL', 'VIP', 'FAMILY', 'CORPORATE'];

/**
 * For "master_card", the requested type is ignored. For "card", a request for "MASTER" fails,
 * since `visaTypes` doesn't contain it.
 */
const typeFor = (issuer: Issuer, requested: unknown): CardType => {
  if (issuer === 'master_card') return 'MASTER';
  // `find` returns the list's own element, which turns the unknown input into a `CardType` without
  // a cast.
  const type = visaTypes.find((candidate) => candidate === requested);
  if (!type) throw new RejectedRequestError(512_003, 'This card is not offered.');
  return type;
};

/** Checks an application and creates the card. */
export const createCard = (context: RequestContext, issuer: Issuer): Card => {
  const { world, exchange, userId, body } = context;
  const type = typeFor(issuer, body.card_type);
  checkApplicant(world, exchange, userId, issuer);
  // Applications for a Mastercard contain no birth date.
  if (issuer === 'card') checkAge(body.birth_date, exchange.events.now());
  if (type === 'VIP' && !whiteListsOf(world).pay_card_vip_white_list)
    throw new RejectedRequestError(511_012, 'This card is for invited users.');
  // Stays undefined for types that aren't shared, so a `share_user_id` sent with them has no
  // effect.
  const sharedWith = sharedTypes.has(type) ? accountWithUid(world, body.share_user_id)?.userId : undefined;
  // An unknown user ID and the applicant's own one get the same error.
  if (sharedTypes.has(type) && (!sharedWith || sharedWith === userId))
    throw new RejectedRequestError(512_005, 'Nobody else has this user ID.');
  const cardsOfType = exchange.cards.ownedBy(userId).filter((card) => card.type === type);
  if (cardsOfType.filter(({ status }) => status !== 'CANCELLED').length >= maxPerType)
    throw new RejectedRequestError(512_006, `Nobody can have more than ${maxPerType} of these cards.`);
  if (type === 'FAMILY' && !hasFile(world, userId, body.identify_uri))
    throw new RejectedRequestError(512_003, 'The picture has not arrived.');
  // Runs after the other checks, so an application they reject never gets here, and before `add`,
  // so no card exists if this step throws.
  if (type === 'FAMILY') consumeVerification(context, 'issue_visa_ff_card');
  return exchange.cards.add({
    type,
    ownerId: userId,
    sharedWith,
    // The owner's note on the shared card, such as "Groceries".
    ...(type === 'FAMILY' && { tips: String(body.share_card_tips) }),
    holder: `${String(body.cardholder_first_name)} ${String(body.cardholder_surname)}`.toUpperCase(),
    phone: String(body.contact_number),
    address: addressIn(body),
    clientId: String(body.client_order_id),
    points: type === 'VIP' ? welcomePoints : 0,
  });
};
