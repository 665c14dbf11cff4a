import type { Market } from '../../market/market';

const day = 86_400_000;

const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`;

/** What a coin has done over some days, as people photograph it from their screens. */
export const drawChart = (market: Market, base: string, until: number, days: number) => {
  const [width, height, points] = [720, 400, 90];
  const pair = market.find(`${base}/USDT`);
  if (!pair) throw new Error(`${base} has no market`);
  const prices = Array.from({ length: points + 1 }, (_, i) =>
    market.price(pair, until - (1 - i / points) * days * day),
  );
  const [low, high] = [Math.min(...prices), Math.max(...prices)];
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

/** Pushes all else away where nobody limits its height. */
export const drawTower = () =>
  svg(
    60,
    6000,
    `<rect width="60" height="6000" fill="#b3261e"/><text x="30" y="60" font-size="18" text-anchor="middle" fill="#fff">WIN</text>`,
  );
