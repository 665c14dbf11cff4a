import {
  createContext,
  Fragment,
  type ReactNode,
  use,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { parseStored } from '@/network/store/json';
import { fieldDrafts, readFieldDraft, takeFieldDraft } from './fieldDrafts';
import { DraftScope, useDraftKey } from './useFieldDraft';
import { TypedTexts } from './useTypedText';

// Forms have two kinds of state:
// - Prices and amounts belong to one pair. With another pair, the form gets another `key`, which discards them.
// - Choices belong to the user: side, direction, unit, type, tab, switches. `FormScope` keeps them for the next form.
// After a reload of the page, both are restored.
//
// If another device changes the record that a form edits, the form starts again with the latest record: it gets a new `version`.
// Texts that the user has typed then stay. Each field restores its own, see `useTypedText`.

/** The latest choices by name. */
const Choices = createContext<Map<string, unknown> | undefined>(undefined);

interface Props {
  /** Coin, pair or card that typed texts belong to, see `DraftScope`. */
  subject?: string;
  /** From `useFormKey`: changes when the form has to start again with the latest record. Typed texts then stay. */
  version?: number;
  children: ReactNode;
}

/**
 * Holds the choices of a page or sheet. Place it above each `key` and condition that replaces a form. All forms below it share
 * choices of the same name.
 */
export const FormScope = ({ subject = '', version = 0, children }: Props) => {
  const draftKeyOf = useDraftKey();
  const [draftKey] = useState(() => draftKeyOf('choices'));
  const [choices] = useState(() => {
    const stored = draftKey && parseStored<Record<string, unknown>>(readFieldDraft(draftKey));
    return new Map(Object.entries(stored || {}));
  });
  // Stored choices are restored only once.
  useEffect(() => {
    if (draftKey) takeFieldDraft(draftKey);
  }, [draftKey]);
  const [textsAndFields] = useState(() => ({ texts: new Map<string, string>(), fields: new Set<string>() }));
  // With a new `version`, the form below is mounted again. Its fields then call `isRestarting` to find out whether they have to
  // restore their texts. It returns true until the effect below has run. As React runs the effects of children first, that is after
  // those of all fields.
  const restoredVersion = useRef(version);
  const typedTexts = useMemo(
    () => ({ ...textsAndFields, isRestarting: () => restoredVersion.current !== version }),
    [textsAndFields, version],
  );
  useEffect(() => {
    restoredVersion.current = version;
  }, [version]);
  return (
    <Choices value={choices}>
      <TypedTexts value={typedTexts}>
        <DraftScope value={subject}>
          <Fragment key={version}>{children}</Fragment>
        </DraftScope>
      </TypedTexts>
    </Choices>
  );
};

/** Saves the current values of choices, by name, for the next form and for a reload of the page. */
const useSavedChoices = (chosen: Readonly<Record<string, unknown>>) => {
  const choices = use(Choices);
  const draftKeyOf = useDraftKey();
  // Also saves initial values: the direction of a copied bot stays for another pair.
  useLayoutEffect(() => {
    for (const [name, value] of Object.entries(chosen)) choices?.set(name, value);
  });
  // Stores the choices under the page's address. As that changes later than the route, this runs after each render. The cleanup
  // doesn't affect a reload: `saveFieldDrafts` has stored a copy before.
  useEffect(() => {
    const draftKey = choices && draftKeyOf('choices');
    if (!draftKey) return undefined;
    fieldDrafts.set(draftKey, JSON.stringify(Object.fromEntries(choices)));
    return () => void fieldDrafts.delete(draftKey);
  });
};

/**
 * Like `useState`, but the value outlives the form, see `FormScope`. It must be serializable. If the form starts again with the
 * latest record, a value that the user has changed stays. Otherwise, it becomes `initial`, which comes from that record.
 */
export const useChoice = <Value,>(name: string, initial: Value) => {
  const choices = use(Choices);
  const isRestarting = use(TypedTexts)?.isRestarting;
  const [initialAtMount] = useState(() => initial);
  const [value, setValue] = useState(() => {
    if (!choices?.has(name)) return initial;
    const isUnchanged = choices.get(`${name}/isChanged`) === false;
    if (isUnchanged && isRestarting?.()) return initial;
    return choices.get(name) as Value;
  });
  useSavedChoices({ [name]: value, [`${name}/isChanged`]: value !== initialAtMount });
  return [value, setValue] as const;
};

/**
 * Like `useState` for the values of a whole form. Those in `names` are choices, which stay for the next form. The others start anew
 * with each form.
 */
export const useFormDraft = <Draft extends object>(
  names: readonly (keyof Draft & string)[],
  getInitial: () => Draft,
) => {
  const choices = use(Choices);
  const [draft, setDraft] = useState(() => {
    const saved = names.filter((name) => choices?.has(name)).map((name) => [name, choices?.get(name)]);
    return { ...getInitial(), ...(Object.fromEntries(saved) as Partial<Draft>) };
  });
  useSavedChoices(Object.fromEntries(names.map((name) => [name, draft[name]])));
  return [draft, setDraft] as const;
};
