import { ok } from '../core/envelope';
import type { Service } from '../core/service';
import { futuresFee } from '../exchange/futures/position';
import { type Money, money, textOf, times } from '../exchange/money';
import { forTrader } from '../exchange/services/forTrader';
import { spotFee } from '../exchange/spot/trade';

const highest = 10;
/** From the second level on, fees fall. */
const discountOf = (level: number) => money((Math.max(0, level - 1) * 0.05).toFixed(2));
const rateAt = (level: number, rate: Money) => textOf(rate - times(rate, discountOf(level)));
const volumes = [0, 1, 2, 5, 10, 20, 50, 100, 200, 500, 1000].map((millions) => millions * 1_000_000);

const feesAt = (level: number) => ({
  spotMaker: rateAt(level, spotFee.maker),
  spotTaker: rateAt(level, spotFee.taker),
  leverageMaker: rateAt(level, spotFee.maker),
  leverageTaker: rateAt(level, spotFee.taker),
  futureMaker: rateAt(level, futuresFee.maker),
  futureTaker: rateAt(level, futuresFee.taker),
});
const numbered = Array.from({ length: highest + 1 }, (_, level) => level);
const levels = [
  ...numbered.map((level) => ({ level: `vip${level}`, volume_require: volumes[level], ...feesAt(level) })),
  { level: 'mm', ...feesAt(highest) },
];

const benefitsAt = (level: number) => ({
  volume_require: volumes[level],
  spot_maker_fee_rate: rateAt(level, spotFee.maker),
  spot_discount: Number(textOf(discountOf(level))),
  leveraged_tokens_maker_fee_rate: rateAt(level, spotFee.maker),
  leverage_discount: Number(textOf(discountOf(level))),
});
const benefits = JSON.stringify({
  vip_level_benefits: {
    ...Object.fromEntries(numbered.map((level) => [`vip_${level}`, benefitsAt(level)])),
    mm: { ...benefitsAt(highest), volume_require: undefined },
  },
});

const feeService: Service = {
  hosts: ['rebateHost'],
  register: (app) => {
    app.get('/vip/levels/', () => ok({ levels }));
    app.get('/vip/benefits/', () => ok({ vip_level_benefits: benefits }));
  },
};

/** People of their own have only the highest levels, which nobody has reached here. */
const personalService: Service = {
  hosts: ['kolTApi'],
  register: (app, world) => {
    app.get(
      '/custom_service_window',
      forTrader(world, () => ({})),
    );
  },
};

/** Levels of users who trade much, and what they pay. */
export const vipServices: Service[] = [feeService, personalService];
