import type { Node } from '../layout';
import { fieldsOf, frontOf } from '../page';
import type { Phone } from '../phone';

// What a keyboard does to fields.

let lastChange = 0;
/** Puts a text into a field, as a paste would. */
export const enter = async (phone: Phone, field: Node, text: string) => {
  await phone.ask('happen', field.tag, 'topFocus');
  await phone.ask('happen', field.tag, 'topChange', { text, eventCount: ++lastChange });
};

const keyboardOf = ({ props }: Node) => String(props.keyboardType ?? '');
/** Some pages bring keys of their own. */
const hasOwnKeys = ({ props }: Node) => props.showSoftInputOnFocus === false;
const takesDecimals = (field: Node) =>
  /decimal|numeric|punctuation/.test(keyboardOf(field)) || hasOwnKeys(field);
const takesNumbers = (field: Node) => takesDecimals(field) || /number/.test(keyboardOf(field));

const fieldsInFront = async (phone: Phone) => fieldsOf(frontOf(await phone.ask('tree')));

export const fillAll = async (phone: Phone) => {
  for (const field of await fieldsInFront(phone))
    await enter(phone, field, takesNumbers(field) ? '100' : 'btc');
};

/** Types into the field at this place, and tells what then stands there. Whoever types slowly waits for each key to be shown. */
const typeByKey = async (phone: Phone, place: number, keys: string, isSlow: boolean) => {
  const find = async () => (await fieldsInFront(phone))[place];
  let field = await find();
  let shown = '';
  for (const key of ['', ...keys]) {
    if (field) await enter(phone, field, key && shown + key);
    await phone.pass(20);
    if (isSlow) await phone.settle();
    field = await find();
    shown = String(field?.props.text ?? '');
  }
  return shown;
};

/** Only decimals may be missing: some coins have fewer. */
const isKept = (keys: string, shown: string) =>
  keys.startsWith(shown) && shown.length >= (keys.match(/^\d+/)?.[0].length ?? 0);

const languages = { en: '.', de: ',' };

/** Types numbers into each field that takes them, and tells where others stand then. */
export const lostDigits = async (phone: Phone) => {
  const lost: string[] = [];
  for (const [language, sign] of Object.entries(languages)) {
    const fields = await fieldsInFront(phone);
    if (!fields.some(takesNumbers)) break;
    await phone.ask('speak', language);
    await phone.settle();
    for (const [place, field] of fields.entries())
      if (takesNumbers(field))
        for (const keys of takesDecimals(field) ? [`10${sign}05`, `1${sign}5`, '12'] : ['12']) {
          let shown = await typeByKey(phone, place, keys, false);
          if (!isKept(keys, shown)) shown = await typeByKey(phone, place, keys, true);
          const name = String(
            field.props.accessibilityLabel ?? field.props.placeholder ?? `field ${place + 1}`,
          );
          if (!isKept(keys, shown)) lost.push(`"${name}": ${keys} was typed, and "${shown}" stands there`);
        }
  }
  await phone.ask('speak', 'en');
  return lost;
};
