/*
 * Checks that `LeaderShare` shows the copier's part of the profit to others, but not to the
 * leader.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { LeaderShare } from './LeaderShare';

/**
 * A leader's share of 0.1 leaves 90% for the copier. User 7 is the `owner`, user 8 isn't.
 */
const bot = { owner: '7', leader: 'Anna', leaderShare: 0.1 } as PublishedBot;
const apiKey = { exchange: '', key_id: '', alias: '' };

test.each([
  ['shows copiers their share of the profit', '8', 1],
  ['hides the share of a copier from the leader', '7', 0],
])('%s', (_, userId, count) => {
  dispatch(AccountAction.signIn, { userId, apiKey });
  render(<LeaderShare bot={bot} />);
  // `queryAllByText` returns an empty array instead of throwing, so one line covers both cases.
  expect(screen.queryAllByText('You: 90%')).toHaveLength(count);
});
