import { mkdir, writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { chromium, type Page } from 'playwright-core';
import editions from '../src/base/theme/editions.json';
import { ensureChromium, findChromium } from './chromium';

// Draws the icons of each edition from its logo in `src/base/theme/editions.json`. Run: node scripts/run.mjs icons

const root = fileURLToPath(new URL('..', import.meta.url));

interface Picture {
  size: number;
  /** Side of the logo's 72 × 72 square as a share of the picture. */
  share?: number;
  /** Background colour. Transparent if undefined. */
  background?: string;
  /** Corner radius in units of the logo's square. */
  corner?: number;
}

const draw = (mark: readonly string[], { size, share = 1, background, corner = 0 }: Picture) => {
  const side = 72 / share;
  const start = (72 - side) / 2;
  // Each logo has a translucent and an opaque path.
  const [translucent, opaque] = mark;
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="${start} ${start} ${side} ${side}">`,
    background &&
      `<rect x="${start}" y="${start}" width="${side}" height="${side}" rx="${corner}" fill="${background}"/>`,
    `<path d="${translucent}" fill="#FFFFFF" fill-opacity=".7"/><path d="${opaque}" fill="#FFFFFF"/></svg>`,
  ]
    .filter(Boolean)
    .join('');
};

const save = async (page: Page, svg: string, size: number, path: string) => {
  await page.setViewportSize({ width: size, height: size });
  await page.setContent(`<body style="margin:0;line-height:0">${svg}`);
  await page.screenshot({ path, omitBackground: true });
};

await ensureChromium();
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();
for (const [id, { color, mark }] of Object.entries(editions)) {
  const pictures: Record<string, Picture> = {
    icon: { size: 1024, background: color },
    // Android shows only the inner two thirds, and the margin during animations.
    foreground: { size: 1024, share: 2 / 3 },
    // Larger than the picture, which cuts off the margin around the logo.
    notification: { size: 96, share: 1.5 },
    splash: { size: 512, background: color, corner: 16 },
  };
  await mkdir(`${root}icons/${id}`, { recursive: true });
  for (const [name, picture] of Object.entries(pictures))
    await save(page, draw(mark, picture), picture.size, `${root}icons/${id}/${name}.png`);
}
await browser.close();
const { color: background, mark } = editions.velkor;
// Shown by browsers as the tab's icon, and while the app loads.
await writeFile(`${root}public/icon.svg`, `${draw(mark, { size: 72, background, corner: 16 })}\n`);
