// Simulates the notices about deposits and withdrawals.

import type { Service } from '../core/service';
import { authenticatedRoute } from '../exchange/services/authenticatedRoute';
import { chainCoins } from './chainCoins';
import { walletRestrictionsOf } from './walletUsers';

/**
 * Notices by chain ("AVAX"), or by coin and chain ("USDT-TON"). If both exist, the app shows that of the chain. Only notices for
 * deposits have a `type`: "warning", or "error" to highlight a danger.
 */
const alerts = {
  AVAX: {
    deposit: {
      type: 'warning',
      messages: { en: 'AVAX deposits and withdrawals rest while the chain is updated.' },
    },
    withdraw: { messages: { en: 'AVAX deposits and withdrawals rest while the chain is updated.' } },
  },
  BEP20: {
    withdraw: {
      messages: {
        en: 'Check that the receiver takes coins on BEP20. Many only take ERC20.',
        ko: '받는 곳이 BEP20 입금을 지원하는지 확인하세요.',
      },
    },
  },
  'USDT-TON': {
    deposit: { type: 'warning', messages: { en: 'Deposits on TON take up to an hour at present.' } },
  },
  'USDT-SOL': {
    deposit: {
      type: 'error',
      messages: { en: 'Deposits of USDT on SOL rest until the chain is stable again.' },
    },
  },
};

/** Rules for valid addresses by coin and chain. */
const addressRules = Object.fromEntries(
  chainCoins.map(({ coin, chain }) => [
    `${coin}---${chain.name}`,
    { rules: [{ rule: `/${chain.pattern}/` }] },
  ]),
);

/** Settings of conversions. */
const swapConfig = {
  // Exceptions from `askMaxPer` and `bidMaxPer`.
  abLimits: [{ symbol: 'BTC_USDT', askMaxPer: 0.01, bidMaxPer: 0.01 }],
  // Conversions use the order book up to this distance from the latest price, as a fraction.
  askMaxPer: 0.005,
  bidMaxPer: 0.005,
  // The app ignores the spreads.
  askSpreadPer: 0.001,
  bidSpreadPer: 0.001,
  // Milliseconds between updates.
  interval: 5000,
  // Fee rate.
  regularFee: 0.001,
};

const fileService: Service = {
  hosts: ['configHost'],
  register: (app) => {
    app.get('/dw_coin_alert_data.json', () => alerts);
    app.get('/withdraw_address_rules.json', () => addressRules);
    app.get('/statics/common/trade/swap_config_v3.json', () => swapConfig);
  },
};

const riskService: Service = {
  hosts: ['accountServiceHost'],
  register: (app, world) => {
    app.get(
      '/user/has_high_risk',
      authenticatedRoute(world, ({ userId }) => {
        const { isHighRisk, restriction } = walletRestrictionsOf(world, userId);
        return { has_high_risk: isHighRisk, ...restriction };
      }),
    );
  },
};

/** Notices and restrictions for deposits and withdrawals. */
export const noticeServices: Service[] = [fileService, riskService];
