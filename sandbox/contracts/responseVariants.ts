// Simulates servers whose responses differ from those of the sandbox. `valueChanges` lists most kinds of differences.

import type { FastifyInstance } from 'fastify';
import { type Change, changeFields } from './changeFields';
import { varyEmptyValues } from './emptyValues';
import type { FieldType } from './fields';
import { findContract } from './findContract';
import { createPartialUpdates, type PartialUpdates } from './partialUpdates';
import { isObject, restoreIds, valueChanges } from './variedValues';
import { addressOf, parse } from './verifyContracts';

/**
 * `emptyNotations` varies the notation of empty values, `partialUpdates` only sends changed fields. Both depend on earlier
 * responses.
 */
const contextualKinds = ['emptyNotations', 'partialUpdates'] as const;
type ResponseVariant = keyof typeof valueChanges | (typeof contextualKinds)[number];

/** Changes the format of all responses from now on: `POST /sandbox/responses { "kind": "missing" }`. */
export const createResponseVariants = () => {
  let kind: ResponseVariant = 'unchanged';
  const schema = {
    body: {
      type: 'object',
      required: ['kind'],
      properties: { kind: { enum: [...Object.keys(valueChanges), ...contextualKinds] } },
    },
  };
  const sentResponses = createPartialUpdates();
  /** Values that each client knows: those of all responses, and of the messages on its own socket. */
  const allSocketUpdates = new Set<PartialUpdates>();
  const changeOf = (socket?: PartialUpdates): Change => {
    if (kind === 'emptyNotations') return varyEmptyValues();
    if (kind === 'partialUpdates') return socket?.removeUnchanged ?? valueChanges.unchanged;
    const changeValue: Change = valueChanges[kind];
    // Missing fields stay missing.
    return (value, name, field) => (value === undefined ? value : changeValue(value, name, field));
  };
  /** `type` is what the contract says about the response. */
  const change = (type: FieldType | undefined, response: unknown, socket?: PartialUpdates) => {
    const fullResponse: unknown = JSON.parse(JSON.stringify(response));
    const changedResponse = changeFields(type, fullResponse, changeOf(socket));
    if (kind === 'partialUpdates') {
      // All clients know a response, but only one of them a message on its socket.
      const receivers = socket ? [socket] : [sentResponses, ...allSocketUpdates];
      for (const { rememberSent } of receivers) rememberSent(fullResponse);
    }
    return changedResponse;
  };

  return {
    /** Call this before all other hooks that read requests. */
    readRequests: (app: FastifyInstance) => {
      app.addHook('preValidation', async (request) => {
        if (kind !== 'numericIds') return;
        request.body = restoreIds(request.body);
        request.query = restoreIds(request.query);
        request.params = restoreIds(request.params);
      });
    },
    /** Call this after all other hooks that read responses. */
    register: (app: FastifyInstance) => {
      app.post<{ Body: { kind: ResponseVariant } }>('/sandbox/responses', { schema }, ({ body }) => {
        ({ kind } = body);
        return body;
      });
      app.addHook('preSerialization', async (request, _reply, payload) => {
        if (kind === 'unchanged' || request.url.startsWith('/sandbox/') || !isObject(payload)) return payload;
        const type = findContract(addressOf(request))?.response;
        if (!('code' in payload && 'data' in payload)) return change(type, payload);
        return isObject(payload.data) ? { ...payload, data: change(type, payload.data) } : payload;
      });
      // Before all other listeners: they wrap this `send`, and so check the unchanged messages.
      app.websocketServer.prependListener('connection', (socket, { url = '' }) => {
        const address = `SOCKET ${url.slice(1).split('?', 1)[0]}`;
        const send = socket.send.bind(socket);
        const socketUpdates = createPartialUpdates(sentResponses.sentRecords);
        allSocketUpdates.add(socketUpdates);
        socket.on('close', () => allSocketUpdates.delete(socketUpdates));
        socket.send = (text: string) => {
          const message = kind === 'unchanged' ? undefined : parse(text);
          const contract =
            findContract(`${address}#${message?.channel ?? message?.action}`) ?? findContract(address);
          send(message ? JSON.stringify(change(contract?.serverMessages, message, socketUpdates)) : text);
        };
      });
    },
  };
};
