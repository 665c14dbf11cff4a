/*
 * Keeps favourite pairs in memory and lets signed-in requests read, add and remove them. Both
 * lists are views of one array of symbols, split by what the market says about each pair. Adding
 * and removing replace that array, so the next request sees the change.
 */
import { ok } from '../core/envelope';
import type { Service } from '../core/service';
import { requireSignIn } from './requireSignIn';

interface Collect {
  base: string;
  quote: string;
}

const listBody = {
  type: 'object',
  required: ['list'],
  properties: {
    list: {
      type: 'array',
      items: {
        type: 'object',
        required: ['base', 'quote'],
        properties: { base: { type: 'string', minLength: 1 }, quote: { type: 'string', minLength: 1 } },
      },
    },
  },
};

/**
 * Upper case makes "btc" and "BTC" the same favourite, both when adding and when removing.
 */
const symbolOf = ({ base, quote }: Collect) => `${base}/${quote}`.toUpperCase();

/** The account's favourite pairs, the newest first. */
export const collectService: Service = {
  hosts: ['collectSymbolHost'],
  register: (app, { market }) => {
    requireSignIn(app);
    let symbols = ['BTC/USDT', 'ETH/USDT', 'BNB/USDT'];
    // Pairs that the market doesn't know count as not meme, so they stay in the main list.
    const isMeme = (symbol: string) => market.find(symbol)?.kind === 'meme';
    const tell = (shown: string[]) =>
      ok({
        list: shown.map((symbol) => {
          const [base, quote] = symbol.split('/');
          return { market: market.find(symbol)?.market, base, quote };
        }),
      });

    app.get<{ Querystring: { need_meme?: string } }>('/collect/list/', ({ query }) =>
      tell(query.need_meme === '1' ? symbols : symbols.filter((symbol) => !isMeme(symbol))),
    );
    app.get('/meme/collect/list/', () => tell(symbols.filter(isMeme)));

    app.post<{ Body: { list: Collect[] } }>('/collect/add/', { schema: { body: listBody } }, ({ body }) => {
      // The last pair of the request comes first, and the set keeps the first of duplicates, so a
      // pair added again moves up. Adding SOL/USDT and ETH/USDT to the initial list gives ETH,
      // SOL, BTC, BNB.
      symbols = [...new Set([...body.list.map(symbolOf).toReversed(), ...symbols])];
      return ok({});
    });
    app.post<{ Body: { list: Collect[] } }>(
      '/collect/cancel/',
      { schema: { body: listBody } },
      ({ body }) => {
        const removed = new Set(body.list.map(symbolOf));
        symbols = symbols.filter((symbol) => !removed.has(symbol));
        return ok({});
      },
    );
  },
};
