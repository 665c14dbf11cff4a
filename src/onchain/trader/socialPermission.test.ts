/*
 * Table test of `readPermission`: one redirect with the right address, token and verifier is
 * accepted, the others give `undefined`.
 */
import { expect, test } from 'vitest';
import { readPermission } from './socialPermission';

const callback = 'velkor://social.test';
const permission = { oauth_token: 'asked', oauth_verifier: 'v' };

// The address before the first `?` or `#` must equal the callback entirely, so a longer host or a
// callback nested in another URL's query fails.
test.each([
  [`${callback}?oauth_token=asked&oauth_verifier=v`, permission],
  [`${callback}?oauth_token=another&oauth_verifier=v`, undefined],
  [`${callback}?oauth_token=asked`, undefined],
  [`${callback}?denied=asked`, undefined],
  [`${callback}.evil.test?oauth_token=asked&oauth_verifier=v`, undefined],
  [`velkor://other.test?oauth_token=asked&oauth_verifier=v`, undefined],
  [`https://evil.test/?next=${callback}?oauth_token=asked&oauth_verifier=v`, undefined],
])(
  'accepts a permission only at the callback address, and with the requested token: %s',
  (address, expected) => expect(readPermission(address, callback, 'asked')).toEqual(expected),
);
