/** What the filter sheet edits. It knows nothing of the list; other fields pass through it. */
export interface FilterSheetData {
  group?: GroupByEntry[];
  /** "segment": one of the entries is chosen; "button": any number of them. */
  groupType?: string;
  /** The name of the chosen entry of a "segment". */
  selectedGroup?: string;
  sort?: SortEntry[];
  sortBy?: Partial<SortEntry>;
  filter?: FilterSection[];
}

export interface GroupByEntry {
  name: string;
  desc?: string;
  selected?: boolean;
  /** What the opener's list needs to group by it. */
  item?: string;
  itemName?: string;
  subItem?: string;
  type?: string;
}

export interface SortEntry {
  name: string;
  selected: unknown;
}

export interface FilterSection {
  label?: string;
  /** "segment": one option is chosen; "button" and "tags": any number of them. */
  type?: string;
  options?: FilterOption[];
  /** The name of the chosen option of a "segment". */
  selected?: string;
}

export interface FilterOption {
  name: string;
  icon?: string;
  /** How the mark of a tag looks. */
  cssClass?: string;
  /** "icon" shows a star in the place of the name. */
  value?: string;
  selected?: boolean;
  item?: string;
}

/** Takes every choice back. */
export function clearChoices(data: FilterSheetData): void {
  for (const section of data.filter ?? []) {
    const isButtons = section.type === 'button';
    if (!isButtons) delete section.selected;
    for (const option of section.options ?? []) if (isButtons || option.selected) option.selected = false;
  }
  for (const entry of data.group ?? []) entry.selected = false;
  if (data.sort) {
    for (const entry of data.sort) entry.selected = false;
    data.sortBy = {};
  }
  delete data.selectedGroup;
}
