import { expect, test } from 'vitest';
import { cutSections, textNeeds } from './textNeeds';

/** Text packs by text id. A pack is loaded with its area; "first" is loaded with the app, so that no area needs to list it. */
const packOf = new Map([
  ['common_back', 'first'],
  ['coin_name', 'market'],
  ['pair_name', 'market'],
  ['side_long', 'futures'],
  ['sheet_title', 'account'],
  ['bot_title', 'bot'],
]);

test('an area needs the texts of its pages, and of the sheets that they open', () => {
  const sources = {
    'src/app/areas.ts': "import { futuresArea } from '@/futures/area';",
    'src/app/Tab.tsx': "const page = lazyPage(() => import('@/futures/screens/Page'), 'futures');",
    'src/futures/area.ts': "export const card = { Page: () => import('./screens/Page') };",
    'src/futures/screens/Page.tsx': [
      // Types need no texts.
      "import type { Bot } from '@/bot/Bot';",
      "import {\n  Pair,\n} from '@/market/views/Pair';",
      "const open = () => import('@/account/screens/Sheet');",
      // Loads the texts of bots itself, so the area doesn't need them.
      "export const later = () => Promise.all([import('@/bot/Bot'), loadTexts('bot')]);",
      'const text = st(`side_${side}`);',
    ].join('\n'),
    // The SVG path must not count as the start of a text id.
    'src/market/views/Pair.web.tsx': "st('coin_name'); const arc = `s${radius} 0`;",
    'src/account/screens/Sheet.tsx': "st('sheet_title')",
    'src/bot/Bot.ts': "st('bot_title')",
  };
  // `app` needs none: its page is loaded by `lazyPage`, together with the texts of `futures`.
  expect(textNeeds(sources, packOf)).toMatchObject({
    needs: {
      app: [],
      account: ['account'],
      bot: ['bot'],
      futures: ['account', 'futures', 'market'],
      market: ['market'],
    },
    problems: [],
  });
});

test('texts of a section move to the shared pack "sections", which their areas then need too', () => {
  // "market/home" is a section: a folder that loads its own texts, because a page of another area shows only this part.
  const sources = {
    'src/pages/Home.tsx':
      "const load = () => Promise.all([import('@/market/home/Rows'), loadTexts('market/home')]);",
    'src/market/home/Rows.tsx': "st('coin_name')",
    'src/market/screens/Coin.tsx': "st('coin_name', 'pair_name', 'side_long')",
  };
  const { needs, inSections } = textNeeds(sources, packOf);
  expect(needs).toEqual({
    market: ['futures', 'market', 'sections'],
    'market/home': ['sections'],
    pages: [],
  });
  const texts = { market: { coin_name: 'Coin', pair_name: 'Pair' }, bot: { bot_title: 'Bots' } };
  expect(cutSections(texts, inSections)).toEqual({
    sections: { coin_name: 'Coin' },
    market: { pair_name: 'Pair' },
    bot: { bot_title: 'Bots' },
  });
});

test('rejects texts of an area in shared components', () => {
  const source = "import { useStr } from '@/base/texts/translate';\nst('common_back', 'coin_name');";
  const { problems } = textNeeds({ 'src/component/Back.tsx': source }, packOf);
  expect(problems).toEqual([expect.stringMatching(/^src\/component\/Back.tsx: "coin_name" .* src\/market/)]);
});
