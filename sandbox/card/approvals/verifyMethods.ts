// Simulates the choice between approvals in the app and by text message.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { consumeVerification } from '../verifiedRequests';

/** How the user approves payments, by card id: in the app ("OOB") or with a code from a text message ("SMS_OTP"). */
const methodsIn = oncePerWorld(() => new Map<string, unknown>());

export const verifyMethodOf = ({ world, exchange, userId, query }: RequestContext) => {
  // Users of a shared card can read the method, but only its owner can change it.
  const { id } = exchange.cards.find(userId, query.card_id, 'card');
  return { method: methodsIn(world).get(id) };
};

/** Sets the first method without verification. Accepts the same method again, after a lost response. */
export const chooseVerifyMethod = ({ world, exchange, userId, body }: RequestContext) => {
  const { id } = exchange.cards.findOwned(userId, body.card_id, 'card');
  const methods = methodsIn(world);
  const currentMethod = methods.get(id);
  if (currentMethod && currentMethod !== body.method)
    throw new RejectedRequestError(-1, 'another method needs a proof');
  methods.set(id, body.method);
  return {};
};

export const changeVerifyMethod = (context: RequestContext) => {
  const { world, exchange, userId, body } = context;
  const { id } = exchange.cards.findOwned(userId, body.card_id, 'card');
  consumeVerification(context, 'visa_card_change_2fa_type');
  methodsIn(world).set(id, body.method);
  return {};
};
