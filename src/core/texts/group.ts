/**
 * Groups records by a key, groups in order of first appearance. Keys compare by value and kind:
 * 5 and "5" differ.
 */
export function groupData<T>(records: readonly T[], keyOf: (record: T) => unknown): T[][] {
  const groups = new Map<string, T[]>();
  for (const record of records) {
    const key = JSON.stringify(keyOf(record)) ?? '';
    const group = groups.get(key);
    if (group) group.push(record);
    else groups.set(key, [record]);
  }
  return [...groups.values()];
}
