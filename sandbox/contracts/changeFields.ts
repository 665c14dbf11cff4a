// Changes the fields of a response, to simulate servers that respond differently.

import { contentOf, type Field, type FieldType, hasType, isRecord, readFields } from './fields';
import { findForm } from './findFaults';
import { opaque } from './values';

/**
 * Returns the new value of a field in `record`. Also called for missing optional fields; undefined removes a field. `field` is
 * undefined if it isn't declared.
 */
export type Change = (
  value: unknown,
  name: string,
  field?: Field,
  record?: Record<string, unknown>,
) => unknown;

/** Applies a change to all fields of a value, nested ones first. */
export const changeFields = (type: FieldType | undefined, value: unknown, change: Change): unknown => {
  if (Array.isArray(value)) return value.map((item) => changeFields(type, item, change));
  if (!isRecord(value)) return value;
  const content = type === undefined ? undefined : contentOf(type);
  // Only data from servers is changed, so it is read as a reply.
  const form = !content || content.kind === 'value' ? {} : findForm(content.forms, value, 'reply');
  const fields = readFields(form);
  const entries = Object.entries(value).map(([name, fieldValue]) => {
    const field = fields.get(name);
    if (field && hasType(field, opaque)) return [name, fieldValue];
    return [name, change(changeFields(field, fieldValue, change), name, field, value)];
  });
  const missingFields = [...fields].filter(
    ([name, { isOptional }]) => isOptional && value[name] === undefined,
  );
  const addedEntries = missingFields.map(([name, field]) => [name, change(undefined, name, field, value)]);
  return Object.fromEntries(
    [...entries, ...addedEntries].filter(([, fieldValue]) => fieldValue !== undefined),
  );
};
