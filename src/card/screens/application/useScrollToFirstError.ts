import { useEffect, useEffectEvent, useRef } from 'react';
import type { ScrollView } from 'react-native';
import type { FieldSection } from './applicantFields';

/** Scrolls to the first section with an invalid field after each failed submission. `errors` has the invalid fields as keys. */
export const useScrollToFirstError = (sections: readonly FieldSection[], errors: object) => {
  const scroller = useRef<ScrollView>(null);
  const sectionTops = useRef(new Map<string, number>());
  const scrollToFirstError = useEffectEvent((invalidFields: object) => {
    if (Object.keys(invalidFields).length === 0) return;
    const firstInvalid =
      sections.find((section) => section.keys.some((key) => key in invalidFields)) ??
      // The identity picture is shown in the last section, but isn't one of its keys.
      sections.at(-1);
    const y = sectionTops.current.get(firstInvalid?.title ?? '');
    scroller.current?.scrollTo({ y, animated: true });
  });
  useEffect(() => scrollToFirstError(errors), [errors]);
  return {
    scroller,
    recordTop: ({ title }: FieldSection, top: number) => {
      sectionTops.current.set(title, top);
    },
  };
};
