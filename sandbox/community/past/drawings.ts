// Draws the pictures of the simulated community.

import { day } from '../../core/spans';
import type { Market } from '../../market/market';

const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`;

/** Draws the price chart of a coin for some days before `until`, as users post them. */
export const drawChart = (market: Market, base: string, until: number, days: number) => {
  const [width, height, points] = [720, 400, 90];
  const pair = market.find(`${base}/USDT`);
  if (!pair) throw new Error(`${base} has no market`);
  const prices = Array.from({ length: points + 1 }, (_, i) =>
    market.price(pair, until - (1 - i / points) * days * day),
  );
  const [low, high] = [Math.min(...prices), Math.max(...prices)];
  // The line fills the area from y = 100 to 340, below the title.
  const line = prices
    .map(
      (price, i) =>
        `${((i / points) * width).toFixed(1)},${(340 - ((price - low) / (high - low || 1)) * 240).toFixed(1)}`,
    )
    .join(' ');
  return svg(
    width,
    height,
    `<rect width="${width}" height="${height}" fill="#14161b"/>
<text x="28" y="52" font-family="sans-serif" font-size="26" fill="#fff">${base}/USDT, ${days} days</text>
<polyline points="${line}" fill="none" stroke="#2fbf8f" stroke-width="4"/>`,
  );
};

export const drawBanner = (text: string) =>
  svg(
    720,
    240,
    `<rect width="720" height="240" fill="#274690"/><circle cx="620" cy="60" r="130" fill="#3f64c4"/>
<text x="40" y="134" font-family="sans-serif" font-size="36" font-weight="600" fill="#fff">${text}</text>`,
  );

/** Draws a very tall picture, which breaks layouts without a height limit. */
export const drawTower = () =>
  svg(
    60,
    6000,
    `<rect width="60" height="6000" fill="#b3261e"/><text x="30" y="60" font-size="18" text-anchor="middle" fill="#fff">WIN</text>`,
  );

const priceLevels = [110, 170, 230, 290]
  .map((y) => `<path d="M180 ${y}H540" stroke-width="3" opacity="0.5"/>`)
  .join('');
/** Background colour and icon of each picture, which has 720 × 400 points. */
const offers = {
  grid: { hue: 222, shapes: `${priceLevels}<path d="M180 270 250 170 310 240 390 120 450 200 540 110"/>` },
  earn: {
    hue: 172,
    shapes: '<circle cx="360" cy="200" r="96"/><path d="M360 254V146M318 188l42-42 42 42"/>',
  },
  copy: {
    hue: 256,
    shapes:
      '<rect x="330" y="160" width="130" height="130" rx="24"/><path d="M290 240h-6a24 24 0 0 1-24-24v-82a24 24 0 0 1 24-24h82a24 24 0 0 1 24 24v6"/>',
  },
  live: {
    hue: 200,
    shapes:
      '<rect x="230" y="110" width="260" height="180" rx="28"/><path d="M336 160v80l64-40z" fill="#fff"/>',
  },
};

/** Pictures for offers by name, such as "offer-grid". Without any text, because the app shows it next to them. */
export const drawOffers = (): Record<string, string> =>
  Object.fromEntries(
    Object.entries(offers).map(([name, { hue, shapes }]) => [
      `offer-${name}`,
      svg(
        720,
        400,
        `<defs><linearGradient id="g" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="hsl(${hue} 48% 50%)"/><stop offset="1" stop-color="hsl(${hue + 18} 46% 32%)"/></linearGradient></defs>
<rect width="720" height="400" fill="url(#g)"/><g fill="none" stroke="#fff" stroke-width="10" stroke-linecap="round" stroke-linejoin="round" opacity="0.9">${shapes}</g>`,
      ),
    ]),
  );
