// Simulates the services for VIP users.

import type { FastifyRequest } from 'fastify';
import { ok } from '../core/envelope';
import type { Service } from '../core/service';
import { totalsOf } from '../exchange/balances/balanceValues';
import { futuresFee } from '../exchange/futures/position';
import { formatMoney, type Money, money, multiply } from '../exchange/money';
import { authenticatedRoute } from '../exchange/services/authenticatedRoute';
import { spotFee } from '../exchange/spot/trade';

/**
 * Highest numbered level. `requiredVolumes` has one entry for each level from 0 to this one,
 * eleven in all, so both must change together. A level without an entry would lose its
 * `volume_require` in the JSON.
 */
const maxLevel = 10;
/** Fee discount: 5% for each level above VIP 1. */
const discountOf = (level: number) => money((Math.max(0, level - 1) * 0.05).toFixed(2));
/**
 * Takes the discount off a base rate and formats the rest as text. Level 3 has a discount of 0.10,
 * so a rate of 0.001 becomes 0.0009. Levels 0 and 1 pay the full rate, level 10 pays 55% of it.
 */
const rateAt = (level: number, rate: Money) => formatMoney(rate - multiply(rate, discountOf(level)));
/** Trading volume in dollars that each level requires. */
const requiredVolumes = [0, 1, 2, 5, 10, 20, 50, 100, 200, 500, 1000].map((millions) => millions * 1_000_000);

/**
 * Leverage has no base rates of its own and uses those of spot trading. Only futures start from
 * other rates.
 */
const feesAt = (level: number) => ({
  spotMaker: rateAt(level, spotFee.maker),
  spotTaker: rateAt(level, spotFee.taker),
  leverageMaker: rateAt(level, spotFee.maker),
  leverageTaker: rateAt(level, spotFee.taker),
  futureMaker: rateAt(level, futuresFee.maker),
  futureTaker: rateAt(level, futuresFee.taker),
});
const levelNumbers = Array.from({ length: maxLevel + 1 }, (_, level) => level);
/**
 * Computed once when the module loads, so a later change of the base rates would not show. Market
 * makers pay the fees of level 10 and have no `volume_require`, since no volume leads to that
 * level.
 */
const levels = [
  ...levelNumbers.map((level) => ({
    level: `vip${level}`,
    volume_require: requiredVolumes[level],
    ...feesAt(level),
  })),
  // Market makers.
  { level: 'mm', ...feesAt(maxLevel) },
];

/**
 * Rates are text but discounts are numbers: level 3 gets a `spot_discount` of 0.1.
 */
const benefitsAt = (level: number) => ({
  volume_require: requiredVolumes[level],
  spot_maker_fee_rate: rateAt(level, spotFee.maker),
  spot_discount: Number(formatMoney(discountOf(level))),
  leveraged_tokens_maker_fee_rate: rateAt(level, spotFee.maker),
  leverage_discount: Number(formatMoney(discountOf(level))),
});
/** Settings for the staking service, as JSON text. */
export const vipBenefits = JSON.stringify({
  vip_level_benefits: {
    ...Object.fromEntries(levelNumbers.map((level) => [`vip_${level}`, benefitsAt(level)])),
    mm: { ...benefitsAt(maxLevel), volume_require: undefined },
  },
});

const feeService: Service = {
  hosts: ['rebateHost'],
  register: (app) => {
    app.get('/vip/levels/', () => ok({ levels }));
  },
};

/** Minimum total balance in dollars. */
const minAdvisorBalance = money(50_000);

const icons = {
  person: '<circle cx="14" cy="10" r="5"/><path d="M4 26a10 9 0 0 1 20 0z"/>',
  percent: '<path d="M6 22 20 6l2 2L8 24z"/><circle cx="8" cy="9" r="4"/><circle cx="20" cy="20" r="4"/>',
  clock: '<path d="M14 2a12 12 0 1 0 0 24 12 12 0 0 0 0-24zm1 13H7v-2h6V6h2z"/>',
  chat: '<path d="M3 4h22v16H12l-6 5v-5H3z"/>',
} as const;
/**
 * Checks own properties only. With `in`, inherited names such as "toString" would count as icons,
 * too.
 */
const isIcon = (name: string): name is keyof typeof icons => Object.hasOwn(icons, name);

/**
 * Builds absolute URLs, so `host` must include the protocol. The icon paths have to fit the host
 * name and the SVG route of `personalService` below.
 */
const offerAt = (host: string) => {
  const iconUrl = (name: keyof typeof icons) => `${host}/kolTApi/vip/${name}.svg`;
  return {
    privileges: [
      {
        title: 'Made for large accounts',
        items: [
          { icon: iconUrl('percent'), title: 'Lower fees', subtitle: 'Agreed upon with you' },
          { icon: iconUrl('clock'), title: 'Answers within minutes', subtitle: 'By day and by night' },
        ],
      },
    ],
    advisor: { avatar: iconUrl('person'), name: 'Robin', role: 'Your advisor' },
    contacts: [
      { button_icon: iconUrl('chat'), button_text: 'Write to Robin', contact_uri: `${host}/SupportPage` },
    ],
    popupTrackEvent: 'vip_contact_click',
  };
};

/** Offers users with high balances a personal advisor. */
const personalService: Service = {
  hosts: ['kolTApi'],
  register: (app, world) => {
    // The inner route is created for each request, so that its callback can take protocol and host
    // from `request`. A balance of exactly 50,000 dollars gets the offer, a lower one an empty
    // object.
    app.get('/custom_service_window', (request: FastifyRequest) =>
      authenticatedRoute(world, ({ exchange, userId }) =>
        totalsOf(exchange, userId).all < minAdvisorBalance
          ? {}
          : offerAt(`${request.protocol}://${request.host}`),
      )(request),
    );
    // For "/vip/clock.svg", `name` is "clock". Unknown names get an empty 404 response.
    app.get<{ Params: { name: string } }>('/vip/:name.svg', ({ params: { name } }, reply) =>
      isIcon(name)
        ? reply
            .type('image/svg+xml')
            .send(
              `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 28 28" fill="#C6A96C">${icons[name]}</svg>`,
            )
        : reply.code(404).send(),
    );
  },
};

/** VIP levels with their fees, and personal support. */
export const vipServices: Service[] = [feeService, personalService];
