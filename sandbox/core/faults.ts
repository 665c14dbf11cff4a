import type { FastifyReply, FastifyRequest } from 'fastify';
import { fail } from './envelope';

type Break = (request: FastifyRequest, reply: FastifyReply, code: number) => unknown;

/** Every way in which a request can go wrong between the app and a server. */
const breaks = {
  /** No answer, ever: the client gives up. */
  timeout: (_request, reply) => reply.hijack(),
  /** The connection ends without a reply. */
  drop: (request, reply) => {
    reply.hijack();
    request.raw.socket.destroy();
  },
  serverError: (_request, reply) => reply.code(500).type('text/plain').send('Internal server error'),
  errorCode: (_request, reply, code) => reply.send(fail(code, `sandbox error ${code}`)),
  brokenJson: (_request, reply) => reply.type('application/json').send('{"code":0,"data":{'),
  emptyBody: (_request, reply) => reply.type('application/json').send(''),
} satisfies Record<string, Break>;

export type FaultKind = keyof typeof breaks;
export const faultKinds = Object.keys(breaks);

export interface Fault {
  /** The start of the paths that fail: `/publicApiHost/timestamp/`. */
  path: string;
  kind: FaultKind;
  /** For `errorCode`. */
  code?: number;
  /** How many requests fail; all of them when left out. */
  times?: number;
}

export const createFaults = () => {
  let faults: Fault[] = [];
  return {
    add: (fault: Fault) => {
      faults.push({ ...fault });
    },
    clear: () => {
      faults = [];
    },
    /** Breaks the request when a fault waits for it; tells whether it did. */
    apply: (request: FastifyRequest, reply: FastifyReply): boolean => {
      const fault = faults.find(({ path }) => request.url.startsWith(path));
      if (!fault) return false;
      if (fault.times !== undefined) fault.times -= 1;
      if (fault.times === 0) faults = faults.filter((other) => other !== fault);
      breaks[fault.kind](request, reply, fault.code ?? -1);
      return true;
    },
  };
};

export type Faults = ReturnType<typeof createFaults>;
