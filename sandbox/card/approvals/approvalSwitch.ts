// Lets tests start a simulated payment that needs the user's approval.

import { respondInEnvelope } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { exchangeOf } from '../../exchange/exchange';
import type { JsonObject } from '../../market/wire';
import { cardIn, purchaseOf } from '../shops/shopSwitches';
import { askForApproval } from './approvals';

/**
 * Sandbox switch: requests a payment that the user has to approve first, and returns the id of the approval. Takes the same body
 * as `/sandbox/card/pay`. The card is only charged once the user approves.
 */
export const approvalSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    app.post<{ Body: JsonObject }>('/card/ask', ({ body }) =>
      respondInEnvelope(() => {
        const exchange = exchangeOf(world);
        exchange.catchUp();
        const [card, purchase] = [cardIn(exchange, body), purchaseOf(body)];
        const onEnd = (isApproved: boolean) => {
          if (isApproved) exchange.shops.buy(card, purchase);
        };
        return { id: askForApproval(world, exchange, card, purchase, onEnd) };
      }),
    );
  },
};
