import type { Node } from '../layout';
import { fieldsOf, topLayerOf } from '../page';
import type { Phone } from '../phone';

// Types into fields.

/** Number of the last change. React Native expects increasing ones. */
let lastChange = 0;
/** Replaces the text of a field. */
export const enter = async (phone: Phone, field: Node, text: string) => {
  await phone.call('dispatchEvent', field.tag, 'topFocus');
  await phone.call('dispatchEvent', field.tag, 'topChange', { text, eventCount: ++lastChange });
};

const keyboardOf = ({ props }: Node) => String(props.keyboardType ?? '');
/** The field uses the app's own keyboard. */
const hasOwnKeys = ({ props }: Node) => props.showSoftInputOnFocus === false;
const takesDecimals = (field: Node) =>
  /decimal|numeric|punctuation/.test(keyboardOf(field)) || hasOwnKeys(field);
const takesNumbers = (field: Node) => takesDecimals(field) || /number/.test(keyboardOf(field));

const fieldsInFront = async (phone: Phone) => fieldsOf(topLayerOf(await phone.call('tree')));

/** Fills all visible fields with a plausible text or number, so that buttons become enabled. */
export const fillAll = async (phone: Phone) => {
  for (const field of await fieldsInFront(phone))
    await enter(phone, field, takesNumbers(field) ? '100' : 'btc');
};

/**
 * Types a text key by key into the field at this index, and returns the text that it then shows. `isSlow` waits for each key to
 * be displayed.
 */
const typeByKey = async (phone: Phone, fieldIndex: number, keys: string, isSlow: boolean) => {
  const find = async () => (await fieldsInFront(phone))[fieldIndex];
  let field = await find();
  let shown = '';
  // The first, empty key clears the field.
  for (const key of ['', ...keys]) {
    if (field) await enter(phone, field, key && shown + key);
    await phone.advance(20);
    if (isSlow) await phone.settle();
    field = await find();
    shown = String(field?.props.text ?? '');
  }
  return shown;
};

/** Only decimals may be missing, as some coins have fewer. */
const isNumberKept = (keys: string, shown: string) =>
  keys.startsWith(shown) && shown.length >= (keys.match(/^\d+/)?.[0].length ?? 0);

const languages = { en: '.', de: ',' };

/**
 * Types numbers into all number fields, in English and German. Returns a message for each number that a field has changed.
 */
export const findDroppedDigits = async (phone: Phone) => {
  const lost: string[] = [];
  for (const [language, separator] of Object.entries(languages)) {
    const fields = await fieldsInFront(phone);
    if (!fields.some(takesNumbers)) break;
    await phone.call('setLanguage', language);
    await phone.settle();
    for (const [fieldIndex, field] of fields.entries())
      if (takesNumbers(field))
        // Such as 10.05, 1.5 and 12. Fields for whole numbers get only the last one.
        for (const keys of takesDecimals(field) ? [`10${separator}05`, `1${separator}5`, '12'] : ['12']) {
          // Keys can get lost if they follow too quickly. Only a loss during slow typing is reported.
          let shown = await typeByKey(phone, fieldIndex, keys, false);
          if (!isNumberKept(keys, shown)) shown = await typeByKey(phone, fieldIndex, keys, true);
          const name = String(
            field.props.accessibilityLabel ?? field.props.placeholder ?? `field ${fieldIndex + 1}`,
          );
          if (!isNumberKept(keys, shown))
            lost.push(`"${name}": ${keys} was typed, and "${shown}" stands there`);
        }
  }
  await phone.call('setLanguage', 'en');
  return lost;
};
