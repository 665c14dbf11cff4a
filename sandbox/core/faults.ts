// Simulates failures of servers and connections.

import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { fail } from './envelope';

/** Replaces the response, closes the connection, or calls `proceed` to continue with the next stage. */
type FaultHandler = (
  request: FastifyRequest,
  reply: FastifyReply,
  fault: Fault,
  proceed: () => void,
) => unknown;

const delayRequest: FaultHandler = (_request, _reply, { delay = 1000 }, proceed) =>
  setTimeout(proceed, delay);

/** Simulated faults by the stage of the request at which they occur. */
const faultHandlers = {
  /** Before the server processes the request. */
  onRequest: {
    /** No response until the client gives up. */
    timeout: (_request, reply) => reply.hijack(),
    /** Closes the connection without a response. Browsers repeat the request automatically if the connection was reused. */
    drop: (request, reply) => {
      reply.hijack();
      request.raw.socket.destroy();
    },
    serverError: (_request, reply) => reply.code(500).type('text/plain').send('Internal server error'),
    /** Rejected by a proxy with an HTML page. */
    tooMany: (_request, reply) =>
      reply.code(429).header('retry-after', 60).type('text/html').send('<html>Too many requests</html>'),
    errorCode: (_request, reply, { code = -1 }) => reply.send(fail(code, `sandbox error ${code}`)),
    brokenJson: (_request, reply) => reply.type('application/json').send('{"code":0,"data":{'),
    emptyBody: (_request, reply) => reply.type('application/json').send(''),
  },
  /** The server processes the request after `delay`, even if the client has disconnected. */
  preHandler: { lateRequest: delayRequest },
  /** After the server has processed the request. */
  onSend: {
    lateAnswer: delayRequest,
    /** Closes the connection within the response, so that browsers don't repeat the request. */
    lostResponse: (request, reply) => {
      reply.raw.writeHead(200, { 'access-control-allow-origin': '*', 'content-length': 1000 });
      reply.raw.write('{"code"', () => request.raw.socket.destroy());
    },
  },
} satisfies Record<string, Record<string, FaultHandler>>;
type Stage = keyof typeof faultHandlers;

export type FaultKind = { [Key in Stage]: keyof (typeof faultHandlers)[Key] }[Stage];
export const faultKinds = Object.values(faultHandlers).flatMap((kinds) => Object.keys(kinds));

/** Body of `POST /sandbox/faults`, with which tests simulate a fault. */
export interface Fault {
  /** Prefix of the paths that fail: `/publicApiHost/timestamp/`. */
  path: string;
  kind: FaultKind;
  /** For `errorCode`. */
  code?: number;
  /** Milliseconds for delayed requests and responses; 1000 by default. */
  delay?: number;
  /** Number of requests that fail; all of them by default. */
  times?: number;
}

export const createFaults = () => {
  let faults: Fault[] = [];
  const faultOf = new WeakMap<FastifyRequest, Fault>();

  /** Finds the fault for a request, and counts it. */
  const findAndCountFault = ({ method, url }: FastifyRequest): Fault | undefined => {
    // Preflight requests and those that control the sandbox never fail.
    if (method === 'OPTIONS' || url.startsWith('/sandbox/')) return undefined;
    const fault = faults.find(({ path }) => url.startsWith(path));
    if (fault?.times !== undefined) fault.times -= 1;
    if (fault?.times === 0) faults = faults.filter((other) => other !== fault);
    return fault;
  };
  const applyFault = (stage: Stage, request: FastifyRequest, reply: FastifyReply, proceed: () => void) => {
    const fault = faultOf.get(request);
    const kinds: Partial<Record<FaultKind, FaultHandler>> = faultHandlers[stage];
    const act = fault && kinds[fault.kind];
    if (act) act(request, reply, fault, proceed);
    else proceed();
  };

  return {
    add: (fault: Fault) => {
      faults.push({ ...fault });
    },
    clear: () => {
      faults = [];
    },
    /** Applies faults to all services that are registered later. */
    register: (app: FastifyInstance) => {
      app.addHook('onRequest', (request, reply, next) => {
        const fault = findAndCountFault(request);
        if (fault) faultOf.set(request, fault);
        applyFault('onRequest', request, reply, next);
      });
      app.addHook('preHandler', (request, reply, next) => applyFault('preHandler', request, reply, next));
      app.addHook('onSend', (request, reply, _payload, next) => applyFault('onSend', request, reply, next));
    },
  };
};

export type Faults = ReturnType<typeof createFaults>;
