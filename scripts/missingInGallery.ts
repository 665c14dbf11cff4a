import { moduleOf, targetOf } from './modules';

/** Static and lazy imports, except for types. */
const imports = /(?:^(?:import|export)\b(?! type\b)[^;'=(]*|\bimport\(\s*)'([^']+)'/gm;

const isComponent = (name: string) => name.startsWith('src/component/');

/**
 * Returns the UI components that pages use but the gallery doesn't show, neither directly nor within another component.
 * `sources`: file contents by path.
 */
export const missingInGallery = (sources: Record<string, string>): string[] => {
  const targetsOf = new Map<string, string[]>();
  for (const [file, source] of Object.entries(sources)) {
    const targets = Array.from(source.matchAll(imports), ([, target = '']) => targetOf(file, target));
    const name = moduleOf(file);
    // Files such as x.ts and x.web.ts are the same module.
    targetsOf.set(name, [...(targetsOf.get(name) ?? []), ...targets]);
  }
  const shown = new Set<string>();
  const show = (name: string) => {
    if (shown.has(name) || !isComponent(name)) return;
    shown.add(name);
    for (const target of targetsOf.get(name) ?? []) show(target);
  };
  const used = new Set<string>();
  for (const [name, targets] of targetsOf)
    for (const target of targets)
      if (name.startsWith('gallery/')) show(target);
      else if (!isComponent(name)) used.add(target);
  const views = new Set(
    Object.keys(sources)
      .filter((file) => file.endsWith('.tsx'))
      .map(moduleOf),
  );
  return [...used].filter((name) => isComponent(name) && views.has(name) && !shown.has(name)).toSorted();
};
