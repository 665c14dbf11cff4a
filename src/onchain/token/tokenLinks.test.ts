// @vitest-environment happy-dom -- Node can't load Expo's packages.
import { expect, test } from 'vitest';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import { socialLinksOf } from './tokenLinks';

test("opens links of a token's creator unchanged, and only if they lead to the web", () => {
  const token_address = '0x5cdbf79e44c92e26b28196a07125f9f4227bbcd2';
  const links = socialLinksOf({
    token_address,
    social_links: {
      // Not a valid user name.
      twitter_username: 'a/../b',
      telegram: 'javascript:alert(1)',
      website: 'http://Token.test/?a=b c',
    },
    tracker_link: undefined,
  });
  expect(links).toMatchObject([
    { network: 'website', url: 'http://Token.test/?a=b c' },
    // Without a `tracker_link`, a link to the block explorer.
    { network: 'tracker', url: expect.stringContaining(token_address) },
  ]);
  // The placeholder address of ETH has nothing to show there.
  expect(
    socialLinksOf({ token_address: ETH_ADDRESS, social_links: undefined, tracker_link: undefined }),
  ).toEqual([]);
});
