import { expect, test } from 'vitest';
import { findFaults } from './fields';

const line = 'kind:rate|rate conf{least:share most?:share} / kind:price|price conf{limit:limit}';
test.each([
  [{ kind: 'rate', conf: { least: '0.08', most: '' } }, []],
  [{ kind: 'price', conf: { limit: '0' } }, []],
  // Percent, and what belongs to the other form.
  [{ kind: 'rate', conf: { least: '8' } }, ['body/conf/least is no share: "8"']],
  [
    { kind: 'price', conf: { least: '0.08' } },
    ['body/conf has an unknown field: least', 'body/conf/limit is missing'],
  ],
  [{ kind: 'price', conf: [] }, ['body/conf is no record']],
])('of %j, %j is wrong', (body, faults) => {
  expect(findFaults(line, body, 'body')).toEqual(faults);
});
