import { expect, test } from 'vitest';
import type { Tools } from '@/change/change';
import { StakingModuleTag } from '@/earn/terms';
import { sendClaim } from './claim';
import { sendStakes } from './orders';

test('a profit that may have been collected is not taken for money that was invested', async () => {
  const names: unknown[] = [];
  const send: Tools['send'] = async (_request, _look, step) => {
    names.push(step?.name);
    return undefined as never;
  };
  const tag = StakingModuleTag.fmFlexible;
  await sendStakes(send, tag, [{ coin: 'USDT', product_id: '1', amount: '5' }]);
  await sendStakes(send, tag, [{ coin: 'USDT', product_id: '1', amount: '5' }], { compositeId: '2' });
  await sendClaim(send, tag, ['1']);
  expect(names).toEqual(['stake', 'stake', 'claim']);
});
