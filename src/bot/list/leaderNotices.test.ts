import { expect, test } from 'vitest';
import { leaderTips, unseenPart } from './leaderNotices';

const notice = {
  adjust_params: { bottom: '1', top: '2', update_time: 10 },
  invest_in: { amount: '5', update_time: 20 },
  invest_out: { amount: '5', update_time: 30 },
};
test.each([
  [undefined, ['leaderRange', 'add', 'takeOut']],
  [20, ['leaderRange', 'add', 'takeOut']],
  [21, ['leaderRange', 'takeOut']],
  [31, ['leaderRange']],
])('money that a leader has moved is told until it is opened: seen at %s', (seenAt, actions) =>
  expect(leaderTips(unseenPart(notice, seenAt)).map(({ action }) => action)).toEqual(actions),
);
