import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { unseenNotices } from './leaderNotices';
import { leaderTips } from './leaderTips';

/** Changes by the leader, of which the server notifies users who copy the bot: a new range, money added and withdrawn. */
const notice = {
  adjust_params: { bottom: '1', top: '2', update_time: 10 },
  invest_in: { amount: '5', update_time: 20 },
  invest_out: { amount: '5', update_time: 30 },
};
// Columns: the time from which transfers are new to the user, the notice, and the actions of its tips. The tip about a new range
// remains until the copy has the same range.
test.each([
  [undefined, notice, ['adjust', 'takeOut']],
  [30, notice, ['adjust', 'takeOut']],
  [31, notice, ['adjust']],
  [31, { ...notice, invest_in: { amount: '5', update_time: 31 } }, ['adjust', 'add']],
  [undefined, { invest_in: notice.invest_in }, ['add']],
])(
  "shows only the leader's latest transfer, and only if it is new to the user: since %s",
  (seenAt, received, actions) =>
    expect(leaderTips(unseenNotices(received, seenAt)).map(({ action }) => action)).toEqual(actions),
);

const copyWith = (record: object) =>
  convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'grid_v5',
    hm_order_data: { row: 3 },
    ...record,
  });

test.each([
  ['already has the new range of its leader', { top: '2', bottom: '1.0' }],
  ['moves its range with the price', { top: '4', bottom: '3', moving_trailing_up_param: '0.01' }],
])('shows no tip if the copy %s', (_, data) => {
  const copy = copyWith({ status: 'open', hm_order_data: data });
  expect(leaderTips({ adjust_params: notice.adjust_params }, copy)).toEqual([]);
});

test('shows no tips once the copy has ended', () => {
  expect(leaderTips(notice, copyWith({ status: 'open' }))).toHaveLength(3);
  expect(leaderTips(notice, copyWith({ status: 'canceled' }))).toEqual([]);
});
