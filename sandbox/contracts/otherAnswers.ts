import type { FastifyInstance } from 'fastify';
import { type Change, changeFields, type Field } from './fields';
import { nonesInTurn } from './nones';
import { createPieces, type Pieces } from './pieces';
import { addressOf, parse, rowOf } from './verifyContracts';

// The real servers will answer a little otherwise than this sandbox. What the app makes of that can be tried here.

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null;
const isFigure = (value: unknown) =>
  typeof value === 'number' || (typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value));
/** What names a record, or counts the messages of a stream. */
const isId = (name: string) => /(^|_)id$|^seq$/i.test(name);
const isPair = (name: string) => /^(base|quote|symbol)$/.test(name);
/** What a sign-in or a proof goes on with: which of it a step has depends on the step, not on the server. */
const isSaid = ({ name }: Field) => /^(session_id|require|data)$/.test(name);
const mayMiss = (field?: Field) => field && !isSaid(field) && (field.isOptional || field.isOwn);
const isCursor = (name: string) => /cursor|page_token|next_token|next_page/.test(name);
/** Servers leave out what is empty: never a list that holds something, the way to its next page, or what names a record
 * or its pair. */
const isNeeded = (value: unknown, name: string) =>
  Array.isArray(value) ? value.length > 0 : (isId(name) || isPair(name) || isCursor(name)) && Boolean(value);
/** A figure that may be missing, or whose name nobody has settled: the servers may call it otherwise. */
const isUnsure = (value: unknown, name: string, field?: Field) =>
  isFigure(value) && !isId(name) && (!field || mayMiss(field));
/** Also one that holds none at the moment. */
const isListOfRecords = (value: unknown, { isList }: Field) =>
  Array.isArray(value) && (isList || isObject(value[0]));
/** One of several words, such as a state. A "quote_type" is a coin. */
const isChoice = (value: unknown, name: string, field?: Field) =>
  typeof value === 'string' &&
  /^[a-z][a-z_]*$/i.test(value) &&
  (field
    ? /\w\|/.test(String(field.holds))
    : /(status|state|(?<!quote_)type|kind|mode|step|reason)$/i.test(name));

/** What stands in place of a cursor behind the last page. */
const endWith =
  (end: unknown): Change =>
  (value, name) =>
    isCursor(name) && !Number(value) && !isObject(value) ? end : value;

/** The ids that were told as numbers. The app asks by these, as numbers or as texts. */
const told: string[] = [];
const firstNumber = 9e15;
const numberOf = (id: string) => {
  if (/^[1-9]\d{0,14}$/.test(id)) return Number(id);
  if (!told.includes(id)) told.push(id);
  return firstNumber + told.indexOf(id);
};
const withToldIds = (asked: unknown): unknown =>
  isObject(asked)
    ? JSON.parse(JSON.stringify(asked), (_name, value) => told[Number(value) - firstNumber] ?? value)
    : asked;

const kinds = {
  asEver: (value) => value,
  /** Without all that may be missing, or was made up here. */
  missing: (value, name, field) => (mayMiss(field) && !isNeeded(value, name) ? undefined : value),
  /** Without what was made up here alone, lists of records and pairs aside. */
  promised: (value, name, field) =>
    field?.isOwn && !isPair(name) && !(isListOfRecords(value, field) && name !== 'redeem_fees')
      ? undefined
      : value,
  nulls: (value, name, field) => (mayMiss(field) && !isNeeded(value, name) ? null : value),
  /** With all lists and texts, but without the figures that aren't certain. */
  noFigures: (value, name, field) => (isUnsure(value, name, field) ? undefined : value),
  nullFigures: (value, name, field) => (isUnsure(value, name, field) ? null : value),
  /** Numbers as texts, and the other way round. */
  swapped: (value) => (typeof value === 'number' ? String(value) : isFigure(value) ? Number(value) : value),
  newWords: (value, name, field) => (isChoice(value, name, field) ? `new_${String(value)}` : value),
  empty: (value) => (Array.isArray(value) ? [] : isObject(value) ? {} : value),
  moreFields: (value) =>
    isObject(value) && !Array.isArray(value) ? { ...value, new_field: { told: [1] } } : value,
  endsWith0: endWith('0'),
  endsWithBlank: endWith(''),
  endsWithNull: endWith(null),
  numberIds: (value, name, field) =>
    isId(name) && typeof value === 'string' && value && field?.holds !== 'ownId' ? numberOf(value) : value,
} satisfies Record<string, Change>;
/** These two go by what was told before. */
const inContext = ['nones', 'pieces'] as const;
type AnswerKind = keyof typeof kinds | (typeof inContext)[number];

/** Lets all servers answer in another way from now on: `POST /sandbox/answers { "kind": "missing" }`. */
export const createOtherAnswers = () => {
  let kind: AnswerKind = 'asEver';
  const schema = {
    body: {
      type: 'object',
      required: ['kind'],
      properties: { kind: { enum: [...Object.keys(kinds), ...inContext] } },
    },
  };
  const answers = createPieces();
  /** What each socket has told: who listens to one hears nothing of the others. */
  const sockets = new Set<Pieces>();
  const changeOf = (socket?: Pieces): Change => {
    if (kind === 'nones') return nonesInTurn();
    if (kind === 'pieces') return socket?.cut ?? kinds.asEver;
    const changeTold: Change = kinds[kind];
    // What isn't there stays so
    return (value, name, field) => (value === undefined ? value : changeTold(value, name, field));
  };
  const change = (line: string | undefined, answer: unknown, socket?: Pieces) => {
    const whole: unknown = JSON.parse(JSON.stringify(answer));
    const changed = changeFields(line, whole, changeOf(socket));
    if (kind === 'pieces') for (const { learn } of socket ? [socket] : [answers, ...sockets]) learn(whole);
    return changed;
  };

  return {
    /** Stands before all that looks at requests. */
    readRequests: (app: FastifyInstance) => {
      app.addHook('preValidation', async (request) => {
        if (kind !== 'numberIds') return;
        request.body = withToldIds(request.body);
        request.query = withToldIds(request.query);
        request.params = withToldIds(request.params);
      });
    },
    /** Stands behind all that looks at answers. */
    register: (app: FastifyInstance) => {
      app.post<{ Body: { kind: AnswerKind } }>('/sandbox/answers', { schema }, ({ body }) => {
        ({ kind } = body);
        return body;
      });
      app.addHook('preSerialization', async (request, _reply, payload) => {
        if (kind === 'asEver' || request.url.startsWith('/sandbox/') || !isObject(payload)) return payload;
        const line = rowOf(addressOf(request))?.gives;
        if (!('code' in payload && 'data' in payload)) return change(line, payload);
        return isObject(payload.data) ? { ...payload, data: change(line, payload.data) } : payload;
      });
      // First of all: the others wrap what this sends, and so see it as it was told.
      app.websocketServer.prependListener('connection', (socket, { url = '' }) => {
        const address = `SOCKET ${url.slice(1).split('?', 1)[0]}`;
        const send = socket.send.bind(socket);
        const pieces = createPieces(answers.told);
        sockets.add(pieces);
        socket.on('close', () => sockets.delete(pieces));
        socket.send = (text: string) => {
          const message = kind === 'asEver' ? undefined : parse(text);
          const row = rowOf(`${address}#${message?.channel ?? message?.action}`) ?? rowOf(address);
          send(message ? JSON.stringify(change(row?.pushes, message, pieces)) : text);
        };
      });
    },
  };
};
