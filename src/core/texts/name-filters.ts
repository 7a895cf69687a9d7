import { Pipe, type PipeTransform } from '@angular/core';

function beginningWith<T>(
  items: T[],
  search: string[] | null | undefined,
  nameOf: (item: T) => unknown,
): T[] {
  if (!search) return items;
  const start = search[0]?.toLowerCase();
  if (!start) return [];
  return items.filter(
    (item) =>
      item &&
      String(nameOf(item) ?? '')
        .toLowerCase()
        .startsWith(start),
  );
}

/** Keeps the concepts whose label begins with the search text. */
@Pipe({ name: 'conPipe', pure: false })
export class ConPipe implements PipeTransform {
  transform<T extends { label?: string }>(items: T[], search?: string[] | null): T[] {
    return beginningWith(items, search, (item) => item.label);
  }
}

/** Keeps the directives whose name begins with the search text. */
@Pipe({ name: 'dirPipe' })
export class DirPipe implements PipeTransform {
  transform<T extends { name?: string }>(items: T[], search?: string[] | null): T[] {
    return beginningWith(items, search, (item) => item.name);
  }
}
