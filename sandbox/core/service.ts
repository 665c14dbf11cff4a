import type { FastifyInstance } from 'fastify';
import type { Market } from '../market/market';
import type { Clock } from './clock';

/** What all services share: one time and one market. */
export interface World {
  clock: Clock;
  market: Market;
  /** Where the app answers in browsers; at the services' own address when left out. */
  appOrigin?: string;
  /** Hears of each code, and of the path of each link, as it is sent. */
  onCode?: (to: string, code: string) => void;
  /** With it, each new account is sent coins as soon as it asks for an address. Hears of them: "1000 USDT". */
  onFirstDeposit?: (coins: string) => void;
}

/** A server of the exchange. It answers under the name of each host setting by which the app knows it. */
export interface Service {
  hosts: string[];
  register: (app: FastifyInstance, world: World) => void;
}

/** A service for each of some hosts, which answer different things. */
export const servicesFor = (hosts: Record<string, Service['register']>): Service[] =>
  Object.entries(hosts).map(([host, register]) => ({ hosts: [host], register }));

/** Lets services answer, each under the names of its hosts. */
export const serve = async (app: FastifyInstance, world: World, services: readonly Service[]) => {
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
