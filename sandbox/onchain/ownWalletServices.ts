// Simulates the services for the user's on-chain wallet.

import { respondInEnvelope } from '../account/RejectedRequestError';
import type { Service } from '../core/service';
import { exchangeOf } from '../exchange/exchange';
import { authenticatedRoute } from '../exchange/services/authenticatedRoute';
import { chooseTokens, moneyReads } from './money/moneyReads';
import { forecasts, simulations } from './operations/forecasts';
import { historyReads } from './operations/history';
import { signedChanges } from './operations/signed';

/** Handlers by the last part of the path. */
const getRoutes = { ...moneyReads, ...historyReads, ...forecasts };
/**
 * A later entry replaces an earlier one with the same key, so names have to be unique across the
 * merged groups. The same holds for `getRoutes`.
 */
const postRoutes = { ...simulations, ...signedChanges, managed_tokens: chooseTokens };

const ownWalletService: Service = {
  hosts: ['walletAccountHost'],
  register: (app, world) => {
    // The key `gas_price`, for example, becomes GET /wallet/v1/gas_price. The wrapper gives each
    // handler its `RequestContext`, such as `userId` and `query`.
    for (const [name, handler] of Object.entries(getRoutes))
      app.get(`/wallet/v1/${name}`, authenticatedRoute(world, handler));
    for (const [name, handler] of Object.entries(postRoutes))
      app.post(`/wallet/v1/${name}`, authenticatedRoute(world, handler));
  },
};

/** Lets the next transaction fail. It still costs its fee. */
const chainSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    // Not wrapped in `authenticatedRoute`, so there is no `userId` here: the switch is set on the
    // world's chain, not for one user.
    app.post('/chain/fail-next', () =>
      respondInEnvelope(() => {
        exchangeOf(world).onchain.failNext();
        return {};
      }),
    );
  },
};

export const ownWalletServices: Service[] = [ownWalletService, chainSwitch];
