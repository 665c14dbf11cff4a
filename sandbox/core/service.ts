// Registers the simulated services.

import type { FastifyInstance } from 'fastify';
import type { Market } from '../market/market';
import type { Clock } from './clock';

/** The simulated clock and market, and settings that all services share. */
export interface World {
  clock: Clock;
  market: Market;
  /** Origin of the web app. By default, the same as that of the services. */
  appOrigin?: string;
  /** Called with each sent verification code, and with the path of each sent link. */
  onCode?: (to: string, code: string) => void;
  /** If set, new accounts receive a deposit when they first request an address. Called with its amount: "1000 USDT". */
  onFirstDeposit?: (coins: string) => void;
}

/** A server of the exchange. Its paths start with the name of a host setting of the app, such as "/rebateHost". */
export interface Service {
  hosts: string[];
  register: (app: FastifyInstance, world: World) => void;
}

/** Creates one service for each host. */
export const servicesFor = (hosts: Record<string, Service['register']>): Service[] =>
  Object.entries(hosts).map(([host, register]) => ({ hosts: [host], register }));

/** Registers services under the names of their hosts. */
export const registerServices = async (app: FastifyInstance, world: World, services: readonly Service[]) => {
  for (const service of services)
    for (const host of service.hosts)
      await app.register(
        (scope, _options, done) => {
          service.register(scope, world);
          done();
        },
        { prefix: `/${host}` },
      );
};
