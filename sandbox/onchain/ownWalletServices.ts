import { respondInEnvelope } from '../account/RejectedRequestError';
import type { Service } from '../core/service';
import { exchangeOf } from '../exchange/exchange';
import { authenticatedRoute } from '../exchange/services/authenticatedRoute';
import { chooseTokens, moneyReads } from './money/moneyReads';
import { forecasts, simulations } from './operations/forecasts';
import { historyReads } from './operations/history';
import { signedChanges } from './operations/signed';

const reads = { ...moneyReads, ...historyReads, ...forecasts };
const posts = { ...simulations, ...signedChanges, managed_tokens: chooseTokens };

const ownWalletService: Service = {
  hosts: ['walletAccountHost'],
  register: (app, world) => {
    for (const [name, answer] of Object.entries(reads))
      app.get(`/wallet/v1/${name}`, authenticatedRoute(world, answer));
    for (const [name, answer] of Object.entries(posts))
      app.post(`/wallet/v1/${name}`, authenticatedRoute(world, answer));
  },
};

/** Lets the next transaction fail. It still costs its fee. */
const chainSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    app.post('/chain/fail-next', () =>
      respondInEnvelope(() => {
        exchangeOf(world).onchain.failNext();
        return {};
      }),
    );
  },
};

/** The user's on-chain wallet. */
export const ownWalletServices: Service[] = [ownWalletService, chainSwitch];
