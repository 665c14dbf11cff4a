import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { fail } from './envelope';

type Break = (request: FastifyRequest, reply: FastifyReply, fault: Fault, goOn: () => void) => unknown;

const waitFirst: Break = (_request, _reply, { delay = 1000 }, goOn) => setTimeout(goOn, delay);

/** Every way in which a request can go wrong between the app and a server, by the moment at which it does. */
const breaks = {
  /** The server never hears of the request. */
  onRequest: {
    /** No answer, ever: the client gives up. */
    timeout: (_request, reply) => reply.hijack(),
    /** The connection ends without a reply. Browsers send the request again when the line has been used before. */
    drop: (request, reply) => {
      reply.hijack();
      request.raw.socket.destroy();
    },
    serverError: (_request, reply) => reply.code(500).type('text/plain').send('Internal server error'),
    /** What stands before the service turns it away, with a page for people. */
    tooMany: (_request, reply) =>
      reply.code(429).header('retry-after', 60).type('text/html').send('<html>Too many requests</html>'),
    errorCode: (_request, reply, { code = -1 }) => reply.send(fail(code, `sandbox error ${code}`)),
    brokenJson: (_request, reply) => reply.type('application/json').send('{"code":0,"data":{'),
    emptyBody: (_request, reply) => reply.type('application/json').send(''),
  },
  /** The server acts after `delay`, also when the client has gone. */
  preHandler: { lateRequest: waitFirst },
  /** The server has acted. */
  onSend: {
    lateAnswer: waitFirst,
    /** The connection ends within the answer: no browser sends the request again. */
    lostAnswer: (request, reply) => {
      reply.raw.writeHead(200, { 'access-control-allow-origin': '*', 'content-length': 1000 });
      reply.raw.write('{"code"', () => request.raw.socket.destroy());
    },
  },
} satisfies Record<string, Record<string, Break>>;
type Moment = keyof typeof breaks;

export type FaultKind = { [At in Moment]: keyof (typeof breaks)[At] }[Moment];
export const faultKinds = Object.values(breaks).flatMap((kinds) => Object.keys(kinds));

export interface Fault {
  /** The start of the paths that fail: `/publicApiHost/timestamp/`. */
  path: string;
  kind: FaultKind;
  /** For `errorCode`. */
  code?: number;
  /** Milliseconds, for what comes late; a second when left out. */
  delay?: number;
  /** How many requests fail; all of them when left out. */
  times?: number;
}

export const createFaults = () => {
  let faults: Fault[] = [];
  const struck = new WeakMap<FastifyRequest, Fault>();

  /** The fault that waits for a request, if any does. */
  const take = ({ method, url }: FastifyRequest): Fault | undefined => {
    if (method === 'OPTIONS' || url.startsWith('/sandbox/')) return undefined;
    const fault = faults.find(({ path }) => url.startsWith(path));
    if (fault?.times !== undefined) fault.times -= 1;
    if (fault?.times === 0) faults = faults.filter((other) => other !== fault);
    return fault;
  };
  const strike = (moment: Moment, request: FastifyRequest, reply: FastifyReply, goOn: () => void) => {
    const fault = struck.get(request);
    const kinds: Partial<Record<FaultKind, Break>> = breaks[moment];
    const act = fault && kinds[fault.kind];
    if (act) act(request, reply, fault, goOn);
    else goOn();
  };

  return {
    add: (fault: Fault) => {
      faults.push({ ...fault });
    },
    clear: () => {
      faults = [];
    },
    /** Lets the faults strike the requests of all services that are registered later. */
    register: (app: FastifyInstance) => {
      app.addHook('onRequest', (request, reply, next) => {
        const fault = take(request);
        if (fault) struck.set(request, fault);
        strike('onRequest', request, reply, next);
      });
      app.addHook('preHandler', (request, reply, next) => strike('preHandler', request, reply, next));
      app.addHook('onSend', (request, reply, _payload, next) => strike('onSend', request, reply, next));
    },
  };
};

export type Faults = ReturnType<typeof createFaults>;
