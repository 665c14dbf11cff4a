/*
 * Builds a tiny web bundle by hand and checks how its shared code is cut up. The helpers write
 * modules in the form that the parser's patterns expect, and the tests then read the resulting
 * files and the loader's table of needs. File names in the results contain hashes, so files are
 * found by a part of their name or by a module inside.
 */
import { expect, test } from 'vitest';
import { splitShared } from './splitShared.cjs';

interface Artifact {
  type: string;
  filename: string;
  source: string;
  metadata: { isAsync: boolean; requires: string[] };
}

/** A module as the bundler writes it. `late` are the ids that it opens with `import()`. */
const module = (id: number, ids: number[], { size = 0, late = [] as number[] } = {}) => {
  const all = [...ids, ...late];
  // A late id must never appear as `(d[0])` with the same index, or it would count as needed at
  // once.
  const code = all.map((needed, index) =>
    late.includes(needed) ? `r(0)(d[${index}],d.paths)` : `r(d[${index}])`,
  );
  return `__d(function(g,r,i,a,m,_e,d){${code.join()}${'x'.repeat(size)}},${id},${JSON.stringify(all)});`;
};
const file = (name: string, isAsync: boolean, ...modules: string[]): Artifact => ({
  type: 'js',
  filename: `js/${name}.js`,
  source: modules.join('\n'),
  metadata: { isAsync, requires: isAsync ? [] : ['js/__common-0.js'] },
});

/**
 * Above the limit of 12,000, so that groups with different users stay apart: 10 for A, 11 for A
 * and B, 20 for B and `shared:20`.
 */
const big = { size: 20_000 };
const built = () => [
  file('__expo-metro-runtime-0', false, 'runtime'),
  file('index-0', false, module(1, [2], { late: [20, 100, 200] }), module(2, [])),
  file('__common-0', false, module(10, [11], big), module(11, [], big), module(20, [], big)),
  file('A-0', true, module(100, [10, 2], { late: [20] })),
  file('B-0', true, module(200, [11, 20])),
];

test('a page brings the shared code that it needs, and the start none of it', () => {
  const files: Artifact[] = splitShared(built());
  const named = (part: string) => files.find(({ filename }) => filename.includes(part));
  // Relies on the dependencies being an array: a module with named late ids ends in an object
  // instead.
  const fileOf = (id: number) => `/${files.find(({ source }) => source.includes(`},${id},[`))?.filename}`;

  expect(named('__common')).toBeUndefined();
  expect(named('index')?.metadata.requires).toEqual([]);
  const needs: Record<string, string[]> = JSON.parse(
    named('runtime')?.source.match(/\)\((\{.*\})\);/)?.[1] ?? '',
  );
  expect(new Set(needs['/js/A-0.js'])).toEqual(new Set([fileOf(10), fileOf(11)]));
  expect(new Set(needs['/js/B-0.js'])).toEqual(new Set([fileOf(11), fileOf(20)]));
  expect(needs['shared:20']).toEqual([fileOf(20)]);
  for (const name of ['index', 'A-0']) expect(named(name)?.source).toContain('"paths":{"20":"shared:20"}');
});

test('small pieces travel together', () => {
  const small = built().map((one) => ({ ...one, source: one.source.replaceAll(/x{20000}/g, 'x') }));
  const shared = splitShared(small).filter(({ filename }: Artifact) => filename.includes('shared-'));
  expect(shared).toHaveLength(1);
});
