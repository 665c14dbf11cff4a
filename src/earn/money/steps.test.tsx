/*
 * Passes an order, a batch and a claim to a fake `send` that only notes the name of each step, and
 * expects both forms of order to share one name that the claim doesn't have.
 */
import { expect, test } from 'vitest';
import type { ChangeTools } from '@/change/change';
import { StakingModuleTag } from '@/earn/terms';
import { sendClaim } from './claim';
import { sendInvestments } from './orders';

test('investing and claiming are separate steps of a change, so that their results are never confused', async () => {
  const names: unknown[] = [];
  // `_request` is never called, so nothing reaches a server.
  const send: ChangeTools['send'] = async (_request, _look, step) => {
    names.push(step?.name);
    return undefined as never;
  };
  const tag = StakingModuleTag.fmFlexible;
  // A single order, then a batch, which portfolios always use.
  await sendInvestments(send, tag, [{ coin: 'USDT', product_id: '1', amount: '5' }]);
  await sendInvestments(send, tag, [{ coin: 'USDT', product_id: '1', amount: '5' }], { portfolioId: '2' });
  await sendClaim(send, tag, ['1']);
  expect(names).toEqual(['stake', 'stake', 'claim']);
});
