// Simulates the exchange's website.

import { closedCountries } from '../card/shops/rejection';
import type { Service } from '../core/service';

const page = (title: string, text: string) => `<!doctype html>
<html lang="en">
  <meta charset="utf-8" />
  <meta name="viewport" content="width=device-width" />
  <meta name="color-scheme" content="light dark" />
  <title>${title}</title>
  <style>body { font: 14px/1.6 system-ui, sans-serif; margin: 16px; max-width: 40em } button { display: block; font: inherit; margin: 12px 0; padding: 12px 16px }</style>
  <h1>${title}</h1>
  <p>${text}</p>
</html>`;

/**
 * Button that sends an event to the app, on phones and in browsers. `GridV4FuturesBonusTaskPage` handles these events. `data` may
 * contain no apostrophe, which would end the attribute.
 */
const eventButton = (text: string, eventName: string, data: object) =>
  `<button onclick='(window.ReactNativeWebView ?? parent).postMessage(${JSON.stringify(JSON.stringify({ eventName, data }))}, "*")'>${text}</button>`;

/** Link to the campaign for the first grid. This page of the app handles the events of the web page. */
export const gridBonusLink = (origin: string) =>
  `GridV4FuturesBonusTaskPage?url=${encodeURIComponent(`${origin}/webHost/grid-bonus`)}`;

/** Pages by path. Links to them are in the app's code and texts, and in responses of the sandbox. */
const documents = {
  '': page('The exchange', 'This is the web site of the sandbox. It holds what the app opens.'),
  faq: page(
    'Questions and answers',
    'Is this real money? No. Where do codes arrive? In the mail box that the sandbox names when it starts.',
  ),
  terms: page(
    'Terms of service',
    'This is a sandbox. No money moves here, and nothing that you do in it binds anyone.',
  ),
  'margin-facility-agreement': page(
    'Margin facility agreement',
    'The sandbox lends nothing that anyone would have to give back.',
  ),
  'grid-bonus': page(
    'Your first futures grid is on us',
    `Take part, and we pay for a grid with leverage. ${eventButton('Take part', 'showBonusTaskRegisterSheet', { bonus_task_id: 'first_grid' })} ${eventButton('Use my bonus', 'showBonusClaimSheet', { bonus_id: 'first_grid' })}`,
  ),
  'learn/grid_v5': page(
    'How a spot grid trades',
    'Here, a video would show how a grid buys low and sells high. The sandbox has none.',
  ),
  'card-countries': page(
    "Where cards can't be used",
    `Shops and cash machines reject every card in ${Object.values(closedCountries).join(', ')}.`,
  ),
  'card-phone-wallets': page(
    'Pay with your phone',
    'Open the wallet of your phone, add a card, and type in what stands on yours. In the app, you see its number and code under "Card details".',
  ),
  'invitation-rules': page(
    'Rules of invitations',
    'Whoever signs up with your code brings you a part of the fees that they pay, in the coin of each fee. What you give them of it comes back to them.',
  ),
  'wallet-notices': page(
    'News from the wallets',
    'Here, the exchange would write which coins rest, and until when.',
  ),
  live: page(
    'Mira Tides, live',
    'On Fridays she answers questions about grids. The next session begins at 18:00.',
  ),
  prediction: page(
    'Who becomes mayor of Port Ellery?',
    'Here, tokens of both candidates would be traded. The sandbox only tells their prices.',
  ),
  stocks: page(
    'Stocks, as tokens',
    'Each token follows the price of one share. It is traded while the stock exchange is open.',
  ),
  'regional-edition': page(
    'The edition for the United States',
    'Here, its app would be downloaded. The sandbox has no other edition.',
  ),
  vip: page(
    'Apply for VIP',
    'Here, who trades much elsewhere would ask for a level. The sandbox has no staff.',
  ),
  privacy: page(
    'Privacy policy',
    'The sandbox keeps what you enter in its memory, on this machine, until it stops.',
  ),
};

/** Pages of the exchange's website that the app opens. */
export const webService: Service = {
  hosts: ['webHost'],
  register: (app) => {
    for (const [name, text] of Object.entries(documents))
      app.get(`/${name}`, (_request, reply) => reply.type('text/html').send(text));
  },
};
