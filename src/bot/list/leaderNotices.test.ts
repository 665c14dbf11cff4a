import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { leaderTips, unseenPart } from './leaderNotices';

const notice = {
  adjust_params: { bottom: '1', top: '2', update_time: 10 },
  invest_in: { amount: '5', update_time: 20 },
  invest_out: { amount: '5', update_time: 30 },
};
test.each([
  [undefined, notice, ['leaderRange', 'takeOut']],
  [30, notice, ['leaderRange', 'takeOut']],
  [31, notice, ['leaderRange']],
  [31, { ...notice, invest_in: { amount: '5', update_time: 31 } }, ['leaderRange', 'add']],
  [undefined, { invest_in: notice.invest_in }, ['add']],
])(
  'only the last move of a leader’s money is told, until it is opened: seen at %s',
  (seenAt, told, actions) =>
    expect(leaderTips(unseenPart(told, seenAt)).map(({ action }) => action)).toEqual(actions),
);

test('a copy that trades in the range of its leader need not be told of it', () => {
  const data = { top: '2', bottom: '1.0' };
  const copy = convertToExchangeOrder({ hm_order_id: '1', hm_order_type: 'grid_v5', hm_order_data: data });
  expect(leaderTips({ adjust_params: notice.adjust_params }, copy)).toEqual([]);
});
