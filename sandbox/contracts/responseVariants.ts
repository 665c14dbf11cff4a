// Simulates servers whose responses differ from those of the sandbox.

import type { FastifyInstance } from 'fastify';
import { varyEmptyValues } from './emptyValues';
import { type Change, changeFields, type Field } from './fields';
import { createPartialUpdates, type PartialUpdates } from './partialUpdates';
import { addressOf, parse, rowOf } from './verifyContracts';

// Simulates differences between the real servers and the sandbox, to test how the app handles them.

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null;
const isFigure = (value: unknown) =>
  typeof value === 'number' || (typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value));
/** Ids, and the message counter of streams. */
const isId = (name: string) => /(^|_)id$|^seq$/i.test(name);
const isPair = (name: string) => /^(base|quote|symbol)$/.test(name);
/** Fields of sign-in and verification steps. Whether they are present depends on the step, so they are never removed. */
const isStepField = ({ name }: Field) => /^(session_id|require|data)$/.test(name);
const canBeMissing = (field?: Field) => field && !isStepField(field) && (field.isOptional || field.isAssumed);
const isCursor = (name: string) => /cursor|page_token|next_token|next_page/.test(name);
/** Servers omit empty values, but never non-empty lists, cursors of further pages, ids or pairs. */
const isNeverOmitted = (value: unknown, name: string) =>
  Array.isArray(value) ? value.length > 0 : (isId(name) || isPair(name) || isCursor(name)) && Boolean(value);
/** A number that is optional or assumed, or whose field isn't in the contract. */
const isUncertainNumber = (value: unknown, name: string, field?: Field) =>
  isFigure(value) && !isId(name) && (!field || canBeMissing(field));
/** Includes lists of objects that are currently empty. */
const isListOfRecords = (value: unknown, { isList }: Field) =>
  Array.isArray(value) && (isList || isObject(value[0]));
/** One of several literal values, such as a state. quote_type is excluded, as it contains a coin. */
const isChoice = (value: unknown, name: string, field?: Field) =>
  typeof value === 'string' &&
  /^[a-z][a-z_]*$/i.test(value) &&
  (field
    ? /\w\|/.test(String(field.definition))
    : /(status|state|(?<!quote_)type|kind|mode|step|reason)$/i.test(name));

/** Replaces the cursor of the last page, which is empty or 0. */
const replaceLastCursor =
  (lastCursor: unknown): Change =>
  (value, name) =>
    isCursor(name) && !Number(value) && !isObject(value) ? lastCursor : value;

/** Ids that were sent as numbers, so that requests with these numbers can be mapped back. */
const numericIds: string[] = [];
const firstNumericId = 9e15;
const numericIdOf = (id: string) => {
  if (/^[1-9]\d{0,14}$/.test(id)) return Number(id);
  if (!numericIds.includes(id)) numericIds.push(id);
  return firstNumericId + numericIds.indexOf(id);
};
const restoreIds = (requestPart: unknown): unknown =>
  isObject(requestPart)
    ? JSON.parse(
        JSON.stringify(requestPart),
        (_name, value) => numericIds[Number(value) - firstNumericId] ?? value,
      )
    : requestPart;

/** Changes of a response by the name of the variant. They return undefined to remove a field. */
const kinds = {
  unchanged: (value) => value,
  /** Without optional fields, and without assumed ones, which no real server has confirmed yet. */
  missing: (value, name, field) => (canBeMissing(field) && !isNeverOmitted(value, name) ? undefined : value),
  /**
   * Without assumed fields, except for pairs and lists of objects. `redeem_fees` is removed all the same, as real servers may
   * send this list elsewhere.
   */
  noAssumedFields: (value, name, field) =>
    field?.isAssumed && !isPair(name) && !(isListOfRecords(value, field) && name !== 'redeem_fees')
      ? undefined
      : value,
  nulls: (value, name, field) => (canBeMissing(field) && !isNeverOmitted(value, name) ? null : value),
  /** Without numbers that are optional or assumed. */
  missingNumbers: (value, name, field) => (isUncertainNumber(value, name, field) ? undefined : value),
  nullNumbers: (value, name, field) => (isUncertainNumber(value, name, field) ? null : value),
  /** Swaps numbers and texts. */
  swappedTypes: (value) =>
    typeof value === 'number' ? String(value) : isFigure(value) ? Number(value) : value,
  /** Replaces states, types and similar values by unknown ones. */
  unknownValues: (value, name, field) => (isChoice(value, name, field) ? `new_${String(value)}` : value),
  empty: (value) => (Array.isArray(value) ? [] : isObject(value) ? {} : value),
  /** With a field that the app doesn't know, in each object. Its content is arbitrary. */
  moreFields: (value) =>
    isObject(value) && !Array.isArray(value) ? { ...value, new_field: { numericIds: [1] } } : value,
  lastCursor0: replaceLastCursor('0'),
  lastCursorBlank: replaceLastCursor(''),
  lastCursorNull: replaceLastCursor(null),
  /** Sends ids as numbers, except for those that the app has created (`ownId`). */
  numericIds: (value, name, field) =>
    isId(name) && typeof value === 'string' && value && field?.definition !== 'ownId'
      ? numericIdOf(value)
      : value,
} satisfies Record<string, Change>;
/**
 * `emptyNotations` varies the notation of empty values, `partialUpdates` only sends changed fields. Both depend on earlier
 * responses.
 */
const contextualKinds = ['emptyNotations', 'partialUpdates'] as const;
type ResponseVariant = keyof typeof kinds | (typeof contextualKinds)[number];

/** Changes the format of all responses from now on: `POST /sandbox/responses { "kind": "missing" }`. */
export const createResponseVariants = () => {
  let kind: ResponseVariant = 'unchanged';
  const schema = {
    body: {
      type: 'object',
      required: ['kind'],
      properties: { kind: { enum: [...Object.keys(kinds), ...contextualKinds] } },
    },
  };
  const sentResponses = createPartialUpdates();
  /** Values that each client knows: those of all responses, and of the messages on its own socket. */
  const allSocketUpdates = new Set<PartialUpdates>();
  const changeOf = (socket?: PartialUpdates): Change => {
    if (kind === 'emptyNotations') return varyEmptyValues();
    if (kind === 'partialUpdates') return socket?.removeUnchanged ?? kinds.unchanged;
    const changeValue: Change = kinds[kind];
    // Missing fields stay missing.
    return (value, name, field) => (value === undefined ? value : changeValue(value, name, field));
  };
  /** `line`: definition of the response's fields, see `readFields`. */
  const change = (line: string | undefined, response: unknown, socket?: PartialUpdates) => {
    const fullResponse: unknown = JSON.parse(JSON.stringify(response));
    const changedResponse = changeFields(line, fullResponse, changeOf(socket));
    if (kind === 'partialUpdates')
      for (const { rememberSent } of socket ? [socket] : [sentResponses, ...allSocketUpdates])
        rememberSent(fullResponse);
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
        const line = rowOf(addressOf(request))?.gives;
        if (!('code' in payload && 'data' in payload)) return change(line, payload);
        return isObject(payload.data) ? { ...payload, data: change(line, payload.data) } : payload;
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
          const row = rowOf(`${address}#${message?.channel ?? message?.action}`) ?? rowOf(address);
          send(message ? JSON.stringify(change(row?.pushes, message, socketUpdates)) : text);
        };
      });
    },
  };
};
