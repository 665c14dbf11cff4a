import { Refusal } from '../../account/Refusal';
import type { Asked } from '../../exchange/services/authenticatedRoute';
import { oncePerWorld } from '../../user/oncePerWorld';
import { spendProof } from '../proofs';

/** How users confirm payments, by the card's id. */
const methodsIn = oncePerWorld(() => new Map<string, unknown>());

export const verifyMethodOf = ({ world, exchange, userId, query }: Asked) => {
  const { id } = exchange.cards.find(userId, query.card_id, 'card');
  return { method: methodsIn(world).get(id) };
};

/** The first choice needs no proof. The same one again is a request whose answer was lost. */
export const chooseVerifyMethod = ({ world, exchange, userId, body }: Asked) => {
  const { id } = exchange.cards.findOwned(userId, body.card_id, 'card');
  const methods = methodsIn(world);
  const known = methods.get(id);
  if (known && known !== body.method) throw new Refusal(-1, 'another method needs a proof');
  methods.set(id, body.method);
  return {};
};

export const changeVerifyMethod = (asked: Asked) => {
  const { world, exchange, userId, body } = asked;
  const { id } = exchange.cards.findOwned(userId, body.card_id, 'card');
  spendProof(asked, 'visa_card_change_2fa_type');
  methodsIn(world).set(id, body.method);
  return {};
};
