import { beforeAll, expect, test } from 'vitest';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { arbitragePoster } from './arbitragePoster';

beforeAll(loadTexts);

test.each([
  [12, ['In profit'], 'rise'],
  [-0.01, ['At a loss'], 'fall'],
  // An unknown profit has no tag, and the color of a gain.
  [undefined, [], 'rise'],
  [0, [], 'rise'],
])('a poster for a profit of %s has the tags %j, and the matching color', (profit, labels, tone) => {
  const about = { product_name: 'BTC/USDT', coin: 'USDT' };
  const { tags, main } = arbitragePoster(about, profit, { label: 'Rate', value: '5%' }, []);
  expect([tags, main?.tone]).toEqual([labels, tone]);
  // An expected profit isn't made yet.
  expect(arbitragePoster(about, profit, { label: 'Rate', value: '5%' }, [], true).tags).toEqual([]);
});
